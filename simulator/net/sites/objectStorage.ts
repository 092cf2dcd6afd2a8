/*
 * Serves the upload bucket from memory: a PUT must pass the token check before its body is kept
 * under the decoded object name, and other requests read that name from the same map.
 */
import { contentTypeHeader } from '../contentTypeHeader';
import { site, textResponse } from '../Site';
import { isUploadAllowed, objectNameFromUrl, storageUrl, storedObjects } from '../uploads';

/** Stores uploaded files. Downloads need no authentication. */
export const objectStorage = site([storageUrl], {
  answer({ world, method, url, headers, body }) {
    const name = objectNameFromUrl(url);
    if (method === 'PUT') {
      if (!isUploadAllowed(world, name, headers)) {
        return textResponse(403, 'SignatureDoesNotMatch');
      }
      storedObjects(world).set(name, body);
      return { status: 200 };
    }
    // Any method other than PUT gets here.
    const object = storedObjects(world).get(name);
    return object
      ? { status: 200, headers: contentTypeHeader(name), body: object }
      : textResponse(404, 'NoSuchKey');
  },
});
