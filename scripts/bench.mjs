// Measures start time and bundle size of the app and compares them with an empty app of the same framework.
import { installPackages } from './lib/install.mjs';
import { startNode } from './lib/processes.mjs';

installPackages();
const bench = startNode(['--import', 'tsx', 'bench/main.ts'], { stdio: 'inherit' });
bench.once('exit', (code) => process.exit(code ?? 1));
