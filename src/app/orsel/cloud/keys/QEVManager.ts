import { BaseException } from '@orsel/foundation/errors/BaseException';
import { DAOException } from '@orsel/foundation/errors/DAOException';
import { Config } from '@orsel/foundation/session/Config';
import { callOrThrow, createCodeCall, createDataCall, createSuccessCall } from './keyServiceCalls';

export interface SignRequest {
  readonly signData: string;
  readonly userKeyLabel: string;
  readonly isBase64Data?: boolean;
  /** How a text becomes the bytes that are signed. */
  readonly charset?: 'UTF-8' | 'GBK';
}

const sign = createDataCall('signDataWithUserKey');
const createKey = createDataCall('createUserKey');
const getPublicKey = createDataCall('getUserPubKey');

/**
 * The keys in the key service: the user's own, and one for each device. They are named by labels;
 * plain data goes in and comes out as Base64. A failure is a DAOException with the service's code.
 */
export class QEVManager {
  // The user's key

  signDataWithUserKey(request: SignRequest): Promise<string> {
    const { signData, userKeyLabel, isBase64Data = false, charset = 'UTF-8' } = request;
    return sign(signData, userKeyLabel, isBase64Data, charset);
  }

  readonly decryptDataWithUserKey = createDataCall('decryptDataWithUserKey');
  /** 0 when the key can be used. */
  readonly checkUserKeyLabelState = createCodeCall('checkUserKeyLabelState');

  // Keys of devices

  /** Gives the new key's label. */
  readonly createAuthKey = createDataCall('createAuthKey');
  readonly getAuthKeyPublicKey = createDataCall('getAuthKeyPublicKey');
  /** A token with which another user may use a device's key. BaseController writes the request. */
  readonly issueAuthKeyLicense = createDataCall('issueAuthKeyLicense');
  readonly decryptDataWithAuthKey = createDataCall('decryptDataWithAuthKey');

  // Any key

  readonly encryptDataWithPublicKey = createDataCall('encryptDataWithPublicKey');
  readonly verifySignWithPublicKey = createSuccessCall('verifySignWithPublicKey');

  // The app makes, checks and restores the user's key through the phone's key store instead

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

/** For operations of two steps, which fail under their own name. */
async function runSteps<Result>(operation: string, steps: () => Promise<Result>): Promise<Result> {
  try {
    return await steps();
  } catch (error) {
    const code = error instanceof BaseException ? error.code : undefined;
    throw new DAOException(code ?? DAOException.ERROR_QEV_ERROR, `${operation} is error`);
  }
}
