import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';

export const keyUsage = handleCalls(d1Calls, {
  /** The app reports when it last used the key of the phone. */
  USER_KEY_USAGE_INFO({ world, account, fields }) {
    const { connectType, keyId, lastUsedKeyTime } = fields;
    if (keyId && !account.certificates.some((certificate) => certificate.keyId === keyId)) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The account has no such key');
    }
    world.events.add({
      kind: 'world',
      title: 'The platform received usage data of a phone key',
      text: `Type ${connectType}, id ${keyId}: ${new Date(lastUsedKeyTime).toISOString()}`,
    });
  },
});
