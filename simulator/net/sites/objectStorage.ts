import { contentType } from '../contentType';
import { site, textAnswer } from '../Site';
import { isAllowed, nameOf, objects, storageUrl } from '../uploads';

/** Takes the app's uploads and gives them back to whoever asks. */
export const objectStorage = site([storageUrl], {
  answer({ world, method, address, headers, body }) {
    const name = nameOf(address);
    if (method === 'PUT') {
      if (!isAllowed(world, name, headers)) {
        return textAnswer(403, 'SignatureDoesNotMatch');
      }
      objects(world).set(name, body);
      return { status: 200 };
    }
    const object = objects(world).get(name);
    return object
      ? { status: 200, headers: contentType(name), body: object }
      : textAnswer(404, 'NoSuchKey');
  },
});
