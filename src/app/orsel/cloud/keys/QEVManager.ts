import { BaseException } from '@orsel/foundation/errors/BaseException';
import { DAOException } from '@orsel/foundation/errors/DAOException';
import { Config } from '@orsel/foundation/session/Config';
import { callOrThrow, createCodeCall, createDataCall, createSuccessCall } from './keyServiceCalls';

export interface SignRequest {
  readonly signData: string;
  readonly userKeyLabel: string;
  readonly isBase64Data?: boolean;
  /** Encoding of the text before signing. */
  readonly charset?: 'UTF-8' | 'GBK';
}

const sign = createDataCall('signDataWithUserKey');
const createKey = createDataCall('createUserKey');
const getPublicKey = createDataCall('getUserPubKey');

/**
 * Client of the key service (QEV), which stores the user's key and a key for each device. Keys are identified
 * by labels. Data to encrypt and decrypted data are in Base64. Rejects with a DAOException that has the
 * service's error code.
 */
export class QEVManager {
  // The user's key

  signDataWithUserKey(request: SignRequest): Promise<string> {
    const { signData, userKeyLabel, isBase64Data = false, charset = 'UTF-8' } = request;
    return sign(signData, userKeyLabel, isBase64Data, charset);
  }

  readonly decryptDataWithUserKey = createDataCall('decryptDataWithUserKey');
  /** Resolves to 0 if the key is usable. */
  readonly checkUserKeyLabelState = createCodeCall('checkUserKeyLabelState');

  // Device keys, also called auth keys

  /** Resolves to the label of the new key. */
  readonly createAuthKey = createDataCall('createAuthKey');
  readonly getAuthKeyPublicKey = createDataCall('getAuthKeyPublicKey');
  /**
   * Resolves to a token that allows another user to use a device key. The first argument comes from
   * `BaseController.buildLicenseRequest`.
   */
  readonly issueAuthKeyLicense = createDataCall('issueAuthKeyLicense');
  readonly decryptDataWithAuthKey = createDataCall('decryptDataWithAuthKey');

  // Public keys

  readonly encryptDataWithPublicKey = createDataCall('encryptDataWithPublicKey');
  readonly verifySignWithPublicKey = createSuccessCall('verifySignWithPublicKey');

  // Not used by the app: `PhoneKeyStore` creates and restores the user's key

  async initQEV(initArg: string, sessionArg: string): Promise<number> {
    return runSteps('initQEV', async () => {
      await callOrThrow('qevInit', [initArg]);
      const { code, data } = await callOrThrow('createSession', [sessionArg]);
      Config.getInstance().setQevSessionId(data);
      return code;
    });
  }

  async createUserKey(): Promise<{ userKeyLabel: string; userPubKey: string }> {
    return runSteps('createUserKey', async () => {
      const userKeyLabel = await createKey();
      return { userKeyLabel, userPubKey: await getPublicKey(userKeyLabel) };
    });
  }

  readonly backupUserKey = createSuccessCall('backupUserKey');
  readonly genRestoreCode = createSuccessCall('genRestoreCode');
  readonly restoreUserKeyWithSMS = createSuccessCall('restoreUserKeyWithSMS');
  readonly restoreUserKeyWithPWD = createSuccessCall('restoreUserKeyWithPWD');
}

/** If one of the steps fails, throws an error with the name of the whole operation. */
async function runSteps<Result>(operation: string, steps: () => Promise<Result>): Promise<Result> {
  try {
    return await steps();
  } catch (error) {
    const code = error instanceof BaseException ? error.code : undefined;
    throw new DAOException(code ?? DAOException.ERROR_QEV_ERROR, `${operation} is error`);
  }
}
