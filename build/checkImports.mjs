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
  'Imports go one way: app, features, core, i18n and ui, platform. A folder may import only from later ones in this list. An earlier one can add what is needed, as app/features.ts does; see src/core/README.md.';
const INNER_FILE =
  'Of another feature, import only its index.ts or its texts. Open its screens by the names of their routes. The account feature has nothing for others.';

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
