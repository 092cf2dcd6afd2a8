import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { documents } from '../../sample/documents';
import { contentTypeHeader } from '../contentTypeHeader';
import { publishedDocuments } from '../publishedDocuments';
import { site, textResponse } from '../Site';

const folder = join(__dirname, '../../media');

/** The public files: device profiles, and the pictures and videos in simulator/media. */
export const publicStorage = site([`${settings.publicStorageUrl}/`], {
  async answer({ world, url }) {
    const document = publishedDocuments(world).get(url.href) ?? documents.get(url.href);
    if (document) {
      return textResponse(200, JSON.stringify(document));
    }
    const [, basePath, extension] = /^\/((?:[\w-]+\/)*[\w-]+)\.(\w+)$/.exec(url.pathname) ?? [];
    // With the parameter `x-oss-process`, the storage returns the first frame of a video. Here that is a JPEG
    // file with the same name.
    const name = `${basePath}.${url.searchParams.has('x-oss-process') ? 'jpg' : extension}`;
    if (!basePath || !existsSync(join(folder, name))) {
      return textResponse(404, 'NoSuchKey');
    }
    return {
      status: 200,
      headers: { ...contentTypeHeader(name), 'cache-control': 'max-age=3600' },
      body: await readFile(join(folder, name)),
    };
  },
});
