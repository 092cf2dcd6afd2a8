import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { documents } from '../../sample/documents';
import { contentType } from '../contentType';
import { publishedDocuments } from '../publishedDocuments';
import { site, textResponse } from '../Site';

const folder = join(__dirname, '../../media');

/** What anybody may read: the device profiles, and the pictures and videos of simulator/media. */
export const publicStorage = site([`${settings.publicStorageUrl}/`], {
  async answer({ world, url }) {
    const document = publishedDocuments(world).get(url.href) ?? documents.get(url.href);
    if (document) {
      return textResponse(200, JSON.stringify(document));
    }
    const [, title, ending] = /^\/((?:[\w-]+\/)*[\w-]+)\.(\w+)$/.exec(url.pathname) ?? [];
    // Asked in this way, the storage gives the first picture of a video.
    const name = `${title}.${url.searchParams.has('x-oss-process') ? 'jpg' : ending}`;
    if (!title || !existsSync(join(folder, name))) {
      return textResponse(404, 'NoSuchKey');
    }
    return {
      status: 200,
      headers: { ...contentType(name), 'cache-control': 'max-age=3600' },
      body: await readFile(join(folder, name)),
    };
  },
});
