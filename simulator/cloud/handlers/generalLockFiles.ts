import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { createShortUrl } from '../../net/shortUrls';
import {
  createTokenForNewFile,
  createUploadToken,
  objectNameFromUrl,
  storageUrl,
} from '../../net/uploads';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import { requireGeneralLock } from '../locks/requireGeneralLock';

export const generalLockFiles = handleCalls(generalLockCalls, {
  /** Lets the app upload a picture that the lock should have uploaded itself. */
  GENERAL_LOCK_GET_DEVICE_SNAP_IMG_URL_TOKEN({ world, fields: { imageUrl } }) {
    if (!imageUrl.startsWith(storageUrl)) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', "Pictures can't be uploaded to this location");
    }
    return createUploadToken(world, objectNameFromUrl(new URL(imageUrl)));
  },

  GENERAL_LOCK_GET_UPLOAD_OSS_TOKEN(request) {
    const { deviceId, filename } = request.fields;
    requireGeneralLock(request, deviceId);
    return createTokenForNewFile(request.world, 'snapshots', filename);
  },

  GENERAL_LOCK_GET_SHORT_URL: ({ world, fields }) =>
    fields.longChainList.map(({ id, url }) => ({ id, scUrl: createShortUrl(world, url) })),
});
