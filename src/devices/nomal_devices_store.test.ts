import { expect, test, vi } from 'vitest';
import type { Reply } from '../backend/reply';
import { FakeHistory } from '../platform/fake/history';
import { Navigator } from '../platform/navigator';
import { NomalDevicesStore } from './nomal_devices_store';

test('plain devices are bound once, follow the backend and go at logout', async () => {
  const asked: string[] = [];
  let answer: Reply<unknown> = { ok: false, why: 'refused', message: '错误', code: 500 };
  const ask = (what: string) => async (category: string | number) => {
    asked.push(`${what} ${category}`);
    return answer;
  };
  const navigator = new Navigator(new FakeHistory(), {});
  void navigator.push('/main-page');
  let logOut = () => {};
  const store = new NomalDevicesStore(
    {
      queryNomalBindDevice: async () => ({ ok: true, data: [{ deviceCategory: '变形健身车', isBind: '是' }] }),
      bindNomal: ask('bind'),
      unbindNomal: ask('unbind'),
    },
    navigator,
    { onLogout: (listener) => ((logOut = listener), () => {}) },
  );
  const bound = () => store.deviceList.value.filter(({ isBind }) => isBind).map(({ deviceCategory }) => deviceCategory);

  await store.updateDeviceListByNet();
  await store.bindDevice('曲线塑机(标准款)');
  expect([bound(), navigator.top.value?.name]).toEqual([['变形健身车'], '/main-page']);

  answer = { ok: true, data: null };
  await Promise.all([store.bindDevice('曲线塑机(标准款)'), store.bindDevice('曲线塑机(标准款)')]);
  await store.bindDevice('曲线塑机(标准款)');
  expect([bound(), navigator.top.value?.name]).toEqual([['变形健身车', '曲线塑机(标准款)'], '/nomal_device']);
  await store.unBindDevice('变形健身车');
  expect(asked).toEqual(['bind 曲线塑机(标准款)', 'bind 曲线塑机(标准款)', 'unbind 变形健身车']);
  logOut();
  expect([bound(), store.deviceList.value.length]).toEqual([[], 3]);
});

test('a list that a change overtakes still arrives', async () => {
  const navigator = new Navigator(new FakeHistory(), {});
  const taken = async () => ({ ok: true, data: null }) as const;
  const store = new NomalDevicesStore(
    {
      queryNomalBindDevice: async () => ({ ok: true, data: [{ deviceCategory: '变形健身车', isBind: '是' }] }),
      bindNomal: taken,
      unbindNomal: taken,
    },
    navigator,
    { onLogout: () => () => {} },
  );
  const unbinding = store.unBindDevice('曲线塑机(标准款)');
  store.init();
  await unbinding;
  await vi.waitFor(() => expect(store.state.value).toBe('shown'));
  expect(store.deviceList.value.filter(({ isBind }) => isBind)).toHaveLength(1);
});
