import {existsSync, readdirSync, readFileSync} from 'node:fs';
import {dirname, resolve} from 'node:path';
import {normalizePath, type Plugin} from 'vite';

/**
 * The copyright holders of packages that name their licence but don't include its text. `@firebase` stands for all
 * packages whose names begin with it.
 */
const HOLDERS: Record<string, string> = {
  '@react-native/normalize-colors': 'Meta Platforms, Inc. and affiliates',
  '@firebase': 'Google LLC',
  '@tensorflow': 'Google LLC',
  'des.js': 'Fedor Indutny, 2015',
};

/** Work inside a package that has another licence than the package itself. */
const INCLUDED_WORK: Record<string, string> = {
  '@tensorflow/tfjs-backend-wasm':
    'The engine in it builds on XNNPACK, by Google LLC, Facebook, Inc. and its affiliates (BSD-3-Clause).',
  'zxing-wasm': 'The engine in it is ZXing-C++, from https://github.com/zxing-cpp/zxing-cpp (Apache-2.0).',
};

const isLicence = (name: string) => /^(.+\.)?(licen[cs]e|copying|notice)(\..+)?$/i.test(name);
const licencesIn = (folder: string) => readdirSync(folder).filter(isLicence);

/** Folders with other people's work in the app: packages, and folders of our own that contain a licence. */
const licensedFolders = new Set<string>();

function folderOf(file: string): string | undefined {
  const inPackage = /^.*\/node_modules\/(@[^/]+\/)?[^/]+/.exec(file);
  if (inPackage) return inPackage[0];
  const folder = dirname(file);
  return existsSync(folder) && licencesIn(folder).length ? folder : undefined;
}

/** Collects the folders whose files go into a bundle. Workers are separate bundles, built before the app's. */
export const collectLicensedFolders: Plugin = {
  name: 'collect-licensed-folders',
  generateBundle(_, bundle) {
    for (const output of Object.values(bundle)) {
      const files = output.type === 'chunk' ? Object.keys(output.modules) : output.originalFileNames;
      for (const file of files) {
        const folder = folderOf(normalizePath(resolve(this.environment.config.root, file.split('?')[0]!)));
        if (folder) licensedFolders.add(folder);
      }
    }
  },
};

/**
 * Returns the address of a package's source, which some licences ask for. Packages on GitHub may give only OWNER/NAME.
 */
function sourceOf({name, repository}: {name: string; repository?: string | {url: string}}): string {
  const address = typeof repository === 'object' ? repository.url : repository;
  if (!address) throw new Error(`${name} doesn't tell where its source is.`);
  const place = address
    .replace(/^.*(\/\/|@)/, '')
    .replace(':', '/')
    .replace(/\.git$/, '');
  return `https://${place.split('/').length > 2 ? '' : 'github.com/'}${place}`;
}

/** Returns the licence texts of a folder, under the name of the package or of our folder. */
function licenceOf(folder: string): string {
  const inRepository = folder.replace(`${normalizePath(process.cwd())}/`, '');
  const texts = licencesIn(folder).map(name => readFileSync(`${folder}/${name}`, 'utf8').trim());
  if (!folder.includes('/node_modules/')) return `${inRepository}\n\n${texts.join('\n\n')}`;
  const packageJson = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
  const {name, version, license} = packageJson;
  if (!texts.length) {
    const holder = HOLDERS[name] ?? HOLDERS[name.split('/')[0]];
    if (!holder) throw new Error(`${name} brings no licence. Look it up and add it to build/licences.ts.`);
    texts.push(
      `Copyright (c) ${holder}\n\n${license === 'MIT' ? MIT : 'The text of the Apache License 2.0 stands at the end.'}`,
    );
  }
  if (INCLUDED_WORK[name]) texts.push(INCLUDED_WORK[name]);
  return `${name} ${version} (${license})\nSource: ${sourceOf(packageJson)}\n\n${texts.join('\n\n')}`;
}

/** Writes the licences of everything in the app to licences.txt: packages, fonts and neural networks. */
export const licences: Plugin = {
  name: 'licences',
  generateBundle() {
    const sortKey = (folder: string) => Number(!folder.includes('/node_modules/')) + folder;
    const line = `\n\n${'-'.repeat(80)}\n\n`;
    this.emitFile({
      type: 'asset',
      fileName: 'licences.txt',
      source: [...licensedFolders]
        .sort((a, b) => sortKey(a).localeCompare(sortKey(b)))
        .map(licenceOf)
        .join(line),
    });
  },
};

const MIT = `Permission is hereby granted, free of charge, to any person obtaining a copy of this software and associated
documentation files (the "Software"), to deal in the Software without restriction, including without limitation the
rights to use, copy, modify, merge, publish, distribute, sublicense, and/or sell copies of the Software, and to permit
persons to whom the Software is furnished to do so, subject to the following conditions:

The above copyright notice and this permission notice shall be included in all copies or substantial portions of the
Software.

THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT NOT LIMITED TO THE
WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR
COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR
OTHERWISE, ARISING FROM, OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE.`;
