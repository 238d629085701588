/**
 * Checks that imports in `src` go one way: app, features, core, i18n and ui, platform. Every folder that LAYERS doesn't
 * name is a feature. Of another feature, only its index.ts and its texts may be imported.
 */
import {readdirSync, readFileSync} from 'node:fs';
import {dirname, join, sep} from 'node:path';

const LAYERS = {platform: 0, i18n: 1, ui: 1, core: 2, app: 4};
const FEATURE = 3;
const layerOf = folder => LAYERS[folder] ?? FEATURE;

const WRONG_WAY =
  'Imports go one way: app, features, core, i18n and ui, platform. Import nothing from an earlier folder of this list. Let that folder register here what is needed; see core/README.md.';
const INNER_FILE =
  'From another feature, import only its index.ts or its texts, and open its screens by the names of their routes. From account, import nothing.';

const files = readdirSync('src', {recursive: true}).filter(
  file => file.includes(sep) && /\.tsx?$/.test(file) && !/(\.test|[\\/]testing)\./.test(file),
);

for (const file of files) {
  const [folder] = file.split(sep);
  const source = readFileSync(join('src', file), 'utf8');
  for (const [, path] of source.matchAll(/\b(?:from|import)[\s(]*'(\.[^']+)'/g)) {
    const [other, ...inside] = join(dirname(file), path).split(sep);
    if (other === folder || other === '..') continue;
    const isBetweenFeatures = layerOf(folder) === FEATURE && layerOf(other) === FEATURE;
    const isPublic = !inside.length || (inside.includes('texts') && other !== 'account');
    if (layerOf(other) > layerOf(folder)) refuse(file, path, WRONG_WAY);
    if (isBetweenFeatures && !isPublic) refuse(file, path, INNER_FILE);
  }
}

function refuse(file, path, reason) {
  console.error(`src/${file} imports ${path}. ${reason}`);
  process.exitCode = 1;
}
