import {readdirSync} from 'node:fs';
import {fileURLToPath} from 'node:url';
import {defineConfig} from 'vite';
import app from '../vite.config.ts';

const here = fileURLToPath(new URL('.', import.meta.url));
const pages = readdirSync(here, {recursive: true, encoding: 'utf8'}).filter(path =>
  path.endsWith('index.html'),
);

/** Builds the pages of the practice side separately, so that members load nothing of them. */
export default defineConfig({
  resolve: app.resolve,
  define: app.define,
  worker: app.worker,
  root: here,
  base: '/practice/',
  build: {
    outDir: '../dist/practice',
    emptyOutDir: true,
    chunkSizeWarningLimit: 2000,
    rolldownOptions: {
      checks: app.build?.rolldownOptions?.checks,
      input: pages.map(page => here + page),
    },
  },
});
