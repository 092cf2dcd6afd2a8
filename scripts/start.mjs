// Starts the simulated world and the app, and prints where to look.
import { installPackages } from './lib/install.mjs';
import { chosenPort, portIsFree } from './lib/ports.mjs';
import { endAll, startNode } from './lib/processes.mjs';

const port = chosenPort('--port', 'LUMORA_PORT', 8090);
const appPort = chosenPort('--app-port', 'LUMORA_APP_PORT', 8081);

for (const [taken, option] of [
  [port, '--port'],
  [appPort, '--app-port'],
]) {
  if (!(await portIsFree(taken))) {
    console.error(`Port ${taken} is taken. Choose another: npm start -- ${option} ${taken + 10}`);
    process.exit(1);
  }
}

installPackages();

const world = startNode([
  '--import',
  'tsx',
  'simulator/main.ts',
  '--port',
  String(port),
  '--app',
  `http://localhost:${appPort}`,
]);
const app = startNode(['node_modules/expo/bin/cli', 'start', '--port', String(appPort)]);

let quiet = true;
for (const child of [world, app]) {
  for (const stream of [child.stdout, child.stderr]) {
    stream.on('data', (text) => {
      // Before the app stands, the bundler's greeting would only bury the address.
      if (!quiet || child === world) process.stdout.write(text);
    });
  }
  child.once('exit', (code) => {
    if (stopping) return;
    console.error(
      `${child === world ? 'The simulator' : 'The app'} has ended (${code ?? 'killed'}).`,
    );
    stop(1);
  });
}

let stopping = false;
function stop(code = 0) {
  if (stopping) return;
  stopping = true;
  endAll();
  setTimeout(() => {
    endAll('SIGKILL');
    process.exit(code);
  }, 1500).unref();
  process.exitCode = code;
}
process.on('SIGINT', () => stop());
process.on('SIGTERM', () => stop());

async function answered(address) {
  for (;;) {
    const response = await fetch(address).catch(() => undefined);
    if (response?.ok) return response.text();
    if (stopping) return '';
    await new Promise((resolve) => setTimeout(resolve, 150));
  }
}

console.log('Building the app …');
await answered(`http://localhost:${port}/`);
const page = await answered(`http://localhost:${appPort}/`);
// The bundler builds when first asked: ask now, so that the first look at the app is quick.
const script = /<script src="([^"]+)"/.exec(page)?.[1];
if (script) await answered(`http://localhost:${appPort}${script.replaceAll('&amp;', '&')}`);
quiet = false;
if (!stopping) {
  console.log(`\n  Lumora is running: http://localhost:${port}\n`);
  console.log(`  (the app alone: http://localhost:${appPort}; Ctrl-C ends everything)\n`);
}
