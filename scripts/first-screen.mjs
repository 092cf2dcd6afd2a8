// Bundles the app for Android and starts it in a bare engine: its first screen has to come up.
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startOnBarePhone } from './lib/barePhone.mjs';
import { runNode } from './lib/processes.mjs';

const folder = mkdtempSync(join(tmpdir(), 'lumora-phone-'));
process.once('exit', () => rmSync(folder, { recursive: true, force: true }));

const target = ['--platform', 'android', '--output-dir', folder];
const readable = ['--no-bytecode', '--no-minify'];
const { ok, output } = await runNode([
  'node_modules/expo/bin/cli',
  'export',
  ...target,
  ...readable,
]);
if (!ok) {
  console.error(output);
  process.exit(1);
}

const bundles = join(folder, '_expo/static/js/android');
const [name] = readdirSync(bundles);
const complaints = [];
const patience = setTimeout(() => {
  console.error(`No first screen. What the app said meanwhile:\n${complaints.join('\n')}`);
  process.exit(1);
}, 10_000);
startOnBarePhone(readFileSync(join(bundles, name), 'utf8'), 'CaldenIotClient', {
  onComplaint: (complaint) => complaints.push(complaint),
  onDrawn: (texts) => {
    if (texts.includes('Agree')) {
      clearTimeout(patience);
      process.exit();
    }
  },
});
