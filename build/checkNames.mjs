/**
 * Fails if two import paths differ only in capitals, such as `./Ballot` and `./ballot`. On a Mac or on Windows, both
 * lead to the same file, and the app can't be built.
 */
import {readdirSync} from 'node:fs';
import {join} from 'node:path';

const files = ['src', 'server', 'practice', 'e2e'].flatMap(folder =>
  readdirSync(folder, {recursive: true}).map(file => join(folder, file)),
);
const names = new Map();
for (const file of files.filter(path => /\.\w+$/.test(path))) {
  const name = file.replace(/([\\/]index)?\.tsx?$/, '');
  const other = names.get(name.toLowerCase()) ?? name;
  names.set(name.toLowerCase(), name);
  if (other === name) continue;
  console.error(`${other} and ${name} differ in capitals only.`);
  process.exitCode = 1;
}
