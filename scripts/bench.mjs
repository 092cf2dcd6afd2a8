// Measures the app beside an empty app of the same framework.
import { installPackages } from './lib/install.mjs';
import { startNode } from './lib/processes.mjs';

installPackages();
const bench = startNode(['--import', 'tsx', 'bench/main.ts'], { stdio: 'inherit' });
bench.once('exit', (code) => process.exit(code ?? 1));
