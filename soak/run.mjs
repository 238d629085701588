// npm run soak             500 jobs
// npm run soak -- 60       a short one
import {runnerImport} from 'vite';

const {module} = await runnerImport('./soak/soak.ts');
process.exit((await module.soak(Number(process.argv[2] ?? 500))) ? 0 : 1);
