import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { Log_W } from '@orsel/foundation/log/Log';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { signedInUser } from './shared/signedInUser';

// What the platform's web pages ask of the app. None of these fails: the pages get an answer.

/** Opens the phone's share sheet; only texts can be shared. */
export function shareToSystem({ type, message }: { type: string; message: string }): void {
  if (type === 'Message') {
    new SystemManager().shareText(message);
  }
}

/** The user's signature of a text, of its GBK bytes for `type` 1; null when there is none. */
export async function getSignData({
  signPlainData,
  type,
}: {
  readonly signPlainData: string;
  readonly type?: number;
}): Promise<string | null> {
  try {
    return await signedInUser().sign(type === 1 ? 'GBK' : 'UTF-8', signPlainData);
  } catch (error) {
    Log_W('A web page gets no signature', error);
    return null;
  }
}

/** Whether the platform has signed the data. */
export async function verifyServerSign(sign: string, data: string): Promise<boolean> {
  try {
    await PeripheralBleService.getInstance().verifyServerSign(sign, data);
    return true;
  } catch (error) {
    Log_W('A web page brings data that the platform has not signed', error);
    return false;
  }
}

interface PageRequest {
  /** A path of the back end. */
  readonly url: string;
  readonly method: string;
  readonly formData?: unknown;
  readonly headers: Record<string, string>;
}

/** The answer as it comes, or the failure, which has a `status` too. */
export const SSLRequest = ({ url, method, formData, headers }: PageRequest): Promise<unknown> =>
  GENERAL_LOCK_API.GENERAL_LOCK_SSL_REQUEST(url, method, formData, headers).catch(
    (error: unknown) => error,
  );
