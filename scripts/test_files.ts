import { readdirSync, readFileSync } from 'node:fs';

const folders = ['src', 'games', 'server', 'tests', 'scripts'];
const files = folders.flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.test\.tsx?$/.test(file))
    .map((file) => `${folder}/${file}`),
);

/** Puts something else in the place of a module, of the browser or of the time zone, which the next file must not meet. */
const isIntrusive = (file: string) => /vi\.mock\(|stubGlobal|fake-indexeddb|env\.TZ/.test(readFileSync(file, 'utf8'));

/** Most test files share one run of the app's modules: that is four times as fast. */
export const testProjects = [
  {
    extends: true as const,
    test: { name: 'shared', include: files.filter((file) => !isIntrusive(file)), isolate: false },
  },
  { extends: true as const, test: { name: 'alone', include: files.filter(isIntrusive) } },
];
