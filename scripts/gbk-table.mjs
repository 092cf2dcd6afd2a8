// Writes the GBK code table: phones' JavaScript engines can't decode GBK, Node can.
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './lib/paths.mjs';

const file = join(root, 'src/app/orsel/foundation/utils/gbkCharacters.generated.ts');

const decoder = new TextDecoder('gbk');

/** Node fills the gaps of the table with characters for private use; here a gap stays a dot. */
function character(lead, trail) {
  const text = decoder.decode(Uint8Array.of(lead, trail));
  return text.length === 1 && !/[\ue000-\uf8ff\ufffd]/.test(text) ? text : '.';
}

const rows = [];
for (let lead = 0x81; lead <= 0xfe; lead++) {
  let row = '';
  for (let trail = 0x40; trail <= 0xfe; trail++) {
    row += character(lead, trail);
  }
  rows.push(row);
}

writeFileSync(
  file,
  `// Written by scripts/gbk-table.mjs.

/**
 * A line for each first byte from 81, in it a character for each second byte from 40 to FE, "." for
 * none. So the place of a character in the text tells its code (the line break counts as FF).
 */
export const GBK_CHARACTERS = \`${rows.join('\n')}\`;
`,
);
