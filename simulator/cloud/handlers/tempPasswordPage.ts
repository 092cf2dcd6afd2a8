import { callsOf, shape, text } from '@orsel/cloud/api/call';
import { decrypt, encrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { takeBackTempPassword } from '../../keys/tempPassword';
import { answers } from '../CallHandlers';
import { generalLockOf } from '../locks/requireGeneralLock';
import { checkUserSign } from '../userSignature';

const { post } = callsOf({ envelope: 'A', sessionHeader: 'sessionId' });
const device = { deviceId: text };

/** Of the page on which people make temporary passwords, and take them back. */
const tempPasswordPageCalls = {
  /** Gives the password as only the lock can read it. */
  PAGE_SEAL_TEMP_PASSWORD: post(
    '/api/pages/sealTempPassword',
    { ...device, password: text },
    { answer: shape<{ encPwd: string }>() },
  ),
  /** The user signs what is enciphered. */
  PAGE_REVOKE_TEMP_PASSWORD: post('/api/pages/revokeTempPassword', {
    ...device,
    encPwd: text,
    sign: text,
  }),
};

export const tempPasswordPage = answers(tempPasswordPageCalls, {
  PAGE_SEAL_TEMP_PASSWORD(request) {
    const { deviceId, password } = request.fields;
    const { lock } = generalLockOf(request, deviceId);
    const { publicKey } = lockKey(lock.world, lock.serial);
    return { encPwd: encrypt(Buffer.from(password), publicKey) };
  },

  PAGE_REVOKE_TEMP_PASSWORD(request) {
    const { deviceId, encPwd, sign } = request.fields;
    const home = generalLockOf(request, deviceId);
    checkUserSign(request, sign, [encPwd], 'Base64');
    const { lock } = home;
    home.file({
      carryOut() {
        const password = decrypt(encPwd, lockKey(lock.world, lock.serial));
        takeBackTempPassword(lock, String(password));
      },
    });
  },
});
