import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { contentTypeHeader } from '../contentTypeHeader';
import { site, textResponse } from '../Site';

const folder = join(__dirname, '../../pages');

/** The platform's public web pages, such as the privacy policy. Each is in simulator/pages under its own path. */
export const webPages = site([`${settings.platformUrl}/webapp/`], {
  async answer({ url: { pathname } }) {
    const file = join(folder, decodeURIComponent(pathname));
    if (!file.startsWith(folder) || !existsSync(file)) {
      return textResponse(404, 'No such page.');
    }
    return { status: 200, headers: contentTypeHeader(file), body: await readFile(file) };
  },
});
