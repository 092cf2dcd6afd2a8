import { spawn } from 'node:child_process';
import { expoEnvironment } from './expoEnvironment.cjs';
import { root } from './paths.mjs';

const running = new Set();

/** Starts a Node program of the project. It is stopped when this process exits. */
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

export function killAll(signal = 'SIGTERM') {
  for (const child of running) {
    child.kill(signal);
  }
}

process.once('exit', () => killAll());

/** Resolves with the program's output when it has ended. */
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
