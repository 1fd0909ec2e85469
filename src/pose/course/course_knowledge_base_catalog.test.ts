import { readFile } from 'node:fs/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CourseKnowledgeBaseCatalog } from './course_knowledge_base_catalog';
import { PoseActionGroupCatalog } from './pose_action_group_catalog';

const builtIn = 'hiit_gaoqiangdu_xunlian_reshen';
const readAsset = (path: string) => readFile(`public/${path}`, 'utf8');

let log: ReturnType<typeof vi.spyOn>;
beforeEach(() => void (log = vi.spyOn(console, 'error').mockImplementation(() => {})));
afterEach(() => log.mockRestore());

test.each(['01_Zhanzi_Liangliang_Baofa_Zu', builtIn])('%s comes with the app', async (courseId) => {
  const catalog = new CourseKnowledgeBaseCatalog(readAsset);
  expect(catalog.hasKnowledgeBase(courseId)).toBe(true);
  const kb = (await catalog.load(courseId))!;
  expect(kb.courseId).toBe(courseId);
  const ids = kb.segments.flatMap((segment) => segment.actionGroupIds);
  expect(ids.filter((id) => !PoseActionGroupCatalog.has(id))).toEqual([]);
  expect(await catalog.loadByKbId(` ${kb.kbId} `)).toBe(kb);
  expect(log).not.toHaveBeenCalled();
});

test("the server's document comes first and is kept until it is forgotten", async () => {
  const catalog = new CourseKnowledgeBaseCatalog(readAsset);
  const loader = vi.fn(async (courseId: string) => ({ courseId, title: 'remote' }));
  catalog.remoteLoader = loader;

  expect(catalog.hasKnowledgeBase('c')).toBe(false);
  expect((await catalog.load('c', ' AbC '))?.title).toBe('remote');
  await catalog.load('c', 'abc');
  await catalog.load('cx', '1');
  expect(loader).toHaveBeenCalledTimes(2);

  catalog.invalidate('c');
  expect([catalog.hasKnowledgeBase('c'), catalog.hasKnowledgeBase('cx')]).toEqual([false, true]);
  expect((await catalog.load(builtIn))?.title).toBe('remote');
});

test.each([
  ['fails', () => Promise.reject(new Error('offline'))],
  ['sends nonsense', async () => ({ durationMs: 'long' })],
])('falls back on what comes with the app when the server %s', async (_, loader) => {
  const catalog = new CourseKnowledgeBaseCatalog(readAsset);
  catalog.remoteLoader = loader;
  expect((await catalog.load(builtIn))?.courseId).toBe(builtIn);
  expect(log).toHaveBeenCalledWith('[CourseKB]', expect.stringContaining(`remote load failed ${builtIn}: `));
  expect(await catalog.load('unknown')).toBeUndefined();
});

test('remembers that nothing could be read', async () => {
  const read = vi.fn(async () => '<!doctype html>');
  const catalog = new CourseKnowledgeBaseCatalog(read);
  expect([await catalog.load(builtIn), await catalog.load(builtIn)]).toEqual([undefined, undefined]);
  expect(read).toHaveBeenCalledTimes(1);
  expect([await catalog.load(''), await catalog.loadByKbId(' ')]).toEqual([undefined, undefined]);
});
