// Starts the simulator and the app, and prints the URL.
import { installPackages } from './lib/install.mjs';
import { isPortFree, readPort } from './lib/ports.mjs';
import { killAll, startNode } from './lib/processes.mjs';

const port = readPort('--port', 'LUMORA_PORT', 8090);
const appPort = readPort('--app-port', 'LUMORA_APP_PORT', 8081);
const simulatorUrl = `http://localhost:${port}`;
const appUrl = `http://localhost:${appPort}`;

for (const [requiredPort, option] of [
  [port, '--port'],
  [appPort, '--app-port'],
]) {
  if (!(await isPortFree(requiredPort))) {
    console.error(
      `Port ${requiredPort} is taken. Choose another: npm start -- ${option} ${requiredPort + 10}`,
    );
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
  killAll();
  setTimeout(() => {
    killAll('SIGKILL');
    process.exit();
  }, 1500).unref();
}
process.on('SIGINT', () => stop());
process.on('SIGTERM', () => stop());
if (process.env.npm_lifecycle_event) {
  // When npm is stopped by its process ID, only its shell gets the signal. This process then has a new parent.
  const shell = process.ppid;
  setInterval(() => process.ppid !== shell && stop(), 500).unref();
}

/** The bundler's output until the app is ready. Shown only after an error, because it would hide the URL. */
let bundlerOutput = '';
let isBuffering = true;
function flushOutput() {
  process.stdout.write(bundlerOutput);
  bundlerOutput = '';
}

const simulator = startNode(
  ['--import', 'tsx', 'simulator/main.ts', '--port', `${port}`, '--app', appUrl],
  // Ignores stdout, where the simulator prints its URL before the app is ready.
  { stdio: ['ignore', 'ignore', 'inherit'] },
);
// Blocks requests from other devices, because the bundle contains the source code and the app's secret.
const bundlerOptions = ['--localhost', '--port', `${appPort}`];
const bundler = startNode(['node_modules/expo/bin/cli', 'start', ...bundlerOptions]);
for (const stream of [bundler.stdout, bundler.stderr]) {
  stream.on('data', (text) => {
    bundlerOutput += text;
    if (!isBuffering) {
      flushOutput();
    }
  });
}
for (const [child, name] of [
  [simulator, 'The simulator'],
  [bundler, 'The app'],
]) {
  child.once('exit', (code) => {
    if (isStopping) {
      return;
    }
    flushOutput();
    console.error(`${name} has stopped (${code ?? 'killed'}).`);
    stop(1);
  });
}

async function waitForResponse(url) {
  for (;;) {
    const response = await fetch(url).catch(() => undefined);
    if (response || isStopping) {
      return response;
    }
    await new Promise((resolve) => setTimeout(resolve, 150));
  }
}

console.log('Building the app …');
await waitForResponse(simulatorUrl);
// `localhost` can be ::1, but the bundler always listens on 127.0.0.1.
const bundlerUrl = `http://127.0.0.1:${appPort}`;
const html = await (await waitForResponse(bundlerUrl))?.text();
// The bundler builds the app on the first request. Requesting the bundle now makes the first visit fast.
const [, script = ''] = /<script src="([^"]+)"/.exec(html) ?? [];
const bundleResponse = await waitForResponse(bundlerUrl + script.replaceAll('&amp;', '&'));
if (!isStopping) {
  if (bundleResponse.ok) {
    bundlerOutput = '';
  } else {
    flushOutput();
  }
  isBuffering = false;
  console.log(`\n  Lumora is running: ${simulatorUrl}\n`);
  console.log(`  (the app alone: ${appUrl}/?simulator=${simulatorUrl}; press Ctrl-C to stop)\n`);
}
