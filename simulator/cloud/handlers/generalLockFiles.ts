import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { shorten } from '../../net/shortUrls';
import { nameOf, storageUrl, tokenFor, uploadToken } from '../../net/uploads';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import { generalLockOf } from '../locks/requireGeneralLock';

/** Where pictures and recordings of General locks go. */
export const generalLockFiles = answers(generalLockCalls, {
  /** For a picture that the lock should have left there itself. */
  GENERAL_LOCK_GET_DEVICE_SNAP_IMG_URL_TOKEN({ world, fields: { imageUrl } }) {
    if (!imageUrl.startsWith(storageUrl)) {
      throw new Refusal('ERROR_SYSTEM_ERROR', 'This is no place for a picture');
    }
    return tokenFor(world, nameOf(new URL(imageUrl)));
  },

  GENERAL_LOCK_GET_UPLOAD_OSS_TOKEN(request) {
    const { deviceId, filename } = request.fields;
    generalLockOf(request, deviceId);
    return uploadToken(request.world, 'snapshots', filename);
  },

  GENERAL_LOCK_GET_SHORT_URL: ({ world, fields }) =>
    fields.longChainList.map(({ id, url }) => ({ id, scUrl: shorten(world, url) })),
});
