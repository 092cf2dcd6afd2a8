import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { contentTypeHeader } from '../contentTypeHeader';
import { site } from '../Site';

const folder = join(__dirname, '../../pages');
const shared = join(folder, 'shared');

/**
 * Web pages that the app shows as its own screens. Pages without a file under their own path use
 * shared/index.html. The shared folder also contains the files that all pages need.
 */
export const appPages = site(
  [`${settings.platformUrl}/webapp/app/quillmarshV4/`, `${settings.platformUrl}/activateV2/`],
  {
    async answer({ url }) {
      const path = decodeURIComponent(url.pathname).replace(/\/$/, '/index.html');
      const ownFile = join(folder, path);
      const file =
        [ownFile, join(shared, basename(path))].find(
          (candidate) => candidate.startsWith(folder) && existsSync(candidate),
        ) ?? join(shared, 'index.html');
      return { status: 200, headers: contentTypeHeader(file), body: await readFile(file) };
    },
  },
);
