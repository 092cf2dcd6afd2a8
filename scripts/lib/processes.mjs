import { spawn } from 'node:child_process';
import { root } from './paths.mjs';

const running = new Set();

/** Starts a Node program of the project; it ends with this one. */
export function startNode(args, { env = {}, ...options } = {}) {
  const child = spawn(process.execPath, args, {
    cwd: root,
    stdio: ['ignore', 'pipe', 'pipe'],
    env: { ...environment(), ...env },
    ...options,
  });
  running.add(child);
  child.once('exit', () => running.delete(child));
  return child;
}

export function endAll(signal = 'SIGTERM') {
  for (const child of running) {
    child.kill(signal);
  }
}

process.once('exit', () => endAll());

/** Expo refuses to start when CI is set to an empty text, and must not ask the network for anything. */
function environment() {
  const { CI, ...rest } = process.env;
  return {
    ...rest,
    ...(CI ? { CI } : {}),
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
    // Without it, each start tries to download a debugger.
    EXPO_UNSTABLE_HEADLESS: '1',
  };
}

/** Runs to the end and gives what it printed. */
export function runNode(args, options) {
  const started = Date.now();
  const child = startNode(args, options);
  let output = '';
  child.stdout.on('data', (text) => {
    output += text;
  });
  child.stderr.on('data', (text) => {
    output += text;
  });
  return new Promise((resolve) => {
    child.once('close', (code) =>
      resolve({ ok: code === 0, output, seconds: (Date.now() - started) / 1000 }),
    );
  });
}
