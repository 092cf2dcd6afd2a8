// Starts the simulated world and the app, and prints where to look.
import { installPackages } from './lib/install.mjs';
import { chosenPort, portIsFree } from './lib/ports.mjs';
import { endAll, startNode } from './lib/processes.mjs';

const port = chosenPort('--port', 'LUMORA_PORT', 8090);
const appPort = chosenPort('--app-port', 'LUMORA_APP_PORT', 8081);
const page = `http://localhost:${port}`;
const app = `http://localhost:${appPort}`;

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

let isStopping = false;
function stop(code = 0) {
  if (isStopping) {
    return;
  }
  isStopping = true;
  process.exitCode = code;
  endAll();
  setTimeout(() => {
    endAll('SIGKILL');
    process.exit();
  }, 1500).unref();
}
process.on('SIGINT', () => stop());
process.on('SIGTERM', () => stop());

/** What the bundler has said so far: its greeting would only bury the address, its complaints not. */
let held = '';
let isHeld = true;
function tellHeld() {
  process.stdout.write(held);
  held = '';
}

const world = startNode(
  ['--import', 'tsx', 'simulator/main.ts', '--port', `${port}`, '--app', app],
  // It would tell an address of its own.
  { stdio: ['ignore', 'ignore', 'inherit'] },
);
// Only this machine may have the sources and the app's secret.
const local = ['--localhost', '--port', `${appPort}`];
const bundler = startNode(['node_modules/expo/bin/cli', 'start', ...local]);
for (const stream of [bundler.stdout, bundler.stderr]) {
  stream.on('data', (text) => {
    held += text;
    if (!isHeld) {
      tellHeld();
    }
  });
}
for (const [child, name] of [
  [world, 'The simulator'],
  [bundler, 'The app'],
]) {
  child.once('exit', (code) => {
    if (isStopping) {
      return;
    }
    tellHeld();
    console.error(`${name} has ended (${code ?? 'killed'}).`);
    stop(1);
  });
}

/** Waits until somebody answers there. */
async function answerOf(address) {
  for (;;) {
    const response = await fetch(address).catch(() => undefined);
    if (response || isStopping) {
      return response;
    }
    await new Promise((resolve) => setTimeout(resolve, 150));
  }
}

console.log('Building the app …');
await answerOf(page);
const html = await (await answerOf(app))?.text();
// The bundler builds when first asked: ask now, so that the first look at the app is quick.
const [, script = ''] = /<script src="([^"]+)"/.exec(html) ?? [];
const built = await answerOf(app + script.replaceAll('&amp;', '&'));
if (!isStopping) {
  if (built.ok) {
    held = '';
  } else {
    tellHeld();
  }
  isHeld = false;
  console.log(`\n  Lumora is running: ${page}\n`);
  console.log(`  (the app alone: ${app}; Ctrl-C ends everything)\n`);
}
