import {execFileSync} from 'node:child_process';
import {mkdir, readFile, rename, rm, writeFile} from 'node:fs/promises';
import {dirname} from 'node:path';
import {fileURLToPath} from 'node:url';
import {brotliDecompressSync} from 'node:zlib';
import type {TestProject} from 'vitest/node';

const packed = (name: string) =>
  readFile(fileURLToPath(new URL(`../node_modules/@sparticuz/chromium/bin/${name}.br`, import.meta.url)));

/** Unpacks the oldest Chromium that the app supports to the path where the end-to-end tests look for it. */
export default async function unpackOldestBrowser({config}: TestProject) {
  const browser = config.env.CHROMIUM!;
  const folder = dirname(browser);
  const unpacking = `${folder}-${process.pid}`;
  await mkdir(unpacking, {recursive: true});
  // The tests draw invented members in 3D. SwiftShader does this without a graphics card.
  execFileSync('tar', ['x', '-C', unpacking], {input: brotliDecompressSync(await packed('swiftshader.tar'))});
  await writeFile(`${unpacking}/chromium`, brotliDecompressSync(await packed('chromium')), {mode: 0o755});
  await rm(folder, {recursive: true, force: true});
  await rename(unpacking, folder);
}
