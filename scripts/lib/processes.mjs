import { spawn } from 'node:child_process';
import { expoEnvironment } from './expoEnvironment.cjs';
import { root } from './paths.mjs';

const running = new Set();

/** Starts a Node program of the project; it ends with this one. */
export function startNode(args, { env = {}, ...options } = {}) {
  const child = spawn(process.execPath, args, {
    cwd: root,
    stdio: ['ignore', 'pipe', 'pipe'],
    env: { ...expoEnvironment(), ...env },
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
