import { createCallBuilders, shape, text } from '@orsel/cloud/api/call';
import { decrypt, encrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { revokeTempPassword } from '../../keys/tempPassword';
import { handleCalls } from '../CallHandlers';
import { requireGeneralLock } from '../locks/requireGeneralLock';
import { verifyUserSignature } from '../userSignature';

const { post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });
const deviceFields = { deviceId: text };

/** Calls of the web page for temporary passwords. */
const tempPasswordPageCalls = {
  PAGE_SEAL_TEMP_PASSWORD: post(
    '/api/pages/sealTempPassword',
    { ...deviceFields, password: text },
    { response: shape<{ encPwd: string }>() },
  ),
  PAGE_REVOKE_TEMP_PASSWORD: post('/api/pages/revokeTempPassword', {
    ...deviceFields,
    encPwd: text,
    sign: text,
  }),
};

export const tempPasswordPage = handleCalls(tempPasswordPageCalls, {
  PAGE_SEAL_TEMP_PASSWORD(request) {
    const { deviceId, password } = request.fields;
    const { lock } = requireGeneralLock(request, deviceId);
    const { publicKey } = lockKey(lock.world, lock.serial);
    return { encPwd: encrypt(Buffer.from(password), publicKey) };
  },

  PAGE_REVOKE_TEMP_PASSWORD(request) {
    const { deviceId, encPwd, sign } = request.fields;
    const generalLock = requireGeneralLock(request, deviceId);
    verifyUserSignature(request, sign, [encPwd], 'Base64');
    const { lock } = generalLock;
    generalLock.queueTask({
      apply() {
        const password = decrypt(encPwd, lockKey(lock.world, lock.serial));
        revokeTempPassword(lock, String(password));
      },
    });
  },
});
