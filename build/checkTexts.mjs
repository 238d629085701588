/**
 * Fails if a file shows a text without importing its table. Tables load with the files that import them. Without the
 * import, the first member who opens the screen would see bare keys.
 */
import {readdirSync, readFileSync} from 'node:fs';
import {dirname, join} from 'node:path';

const isTable = file => /[\\/]texts(\.ts$|[\\/])/.test(file);
const sources = readdirSync('src', {recursive: true})
  .map(file => join('src', file))
  .filter(file => /\.tsx?$/.test(file) && !/\.test\./.test(file));

const tableOf = new Map();
for (const file of sources.filter(isTable)) {
  for (const [, key] of readFileSync(file, 'utf8').matchAll(/^ {2}'([\w.]+)':/gm)) {
    tableOf.set(key, file);
    tableOf.set(key.replace(/\.(one|other)$/, ''), file);
  }
}

for (const file of sources.filter(source => !isTable(source))) {
  const source = readFileSync(file, 'utf8');
  const imported = new Set(
    [...source.matchAll(/(?:import|from) '(\.[^']+)'/g)].map(([, to]) => `${join(dirname(file), to)}.ts`),
  );
  // A string after `===`, such as the name of a live event, is only compared and not shown.
  const named = [...source.matchAll(/(?<!=== )'([a-z]\w*(?:\.\w+)+)'/g)].map(([, key]) => tableOf.get(key));
  for (const table of new Set(named)) {
    if (!table || imported.has(table)) continue;
    console.error(`${file} shows texts of ${table} and doesn't import it.`);
    process.exitCode = 1;
  }
}
