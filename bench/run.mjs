/** Runs the measurements in this folder one after the other. With arguments, only those whose names contain one. */
import {spawnSync} from 'node:child_process';
import {readdirSync} from 'node:fs';
import {basename} from 'node:path';

const here = import.meta.dirname;
const names = process.argv.slice(2);
for (const name of readdirSync(here).filter(
  name => name.endsWith('.mjs') && name !== basename(import.meta.filename),
)) {
  if (names.length && !names.some(word => name.includes(word))) continue;
  console.log(`\n== ${name}`);
  const {status} = spawnSync(process.execPath, [`${here}/${name}`], {stdio: 'inherit'});
  if (status) process.exitCode = 1;
}
