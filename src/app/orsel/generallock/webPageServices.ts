import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { Log_W } from '@orsel/foundation/log/Log';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { signedInUser } from './shared/signedInUser';

// Functions that the platform's web pages call. They never throw, because a page always expects a response.

/** Opens the phone's share sheet. Only texts can be shared. */
export function shareToSystem({ type, message }: { type: string; message: string }): void {
  if (type === 'Message') {
    new SystemManager().shareText(message);
  }
}

export async function getSignData({
  signPlainData,
  type,
}: {
  readonly signPlainData: string;
  /** 1: signs the text in GBK instead of UTF-8. */
  readonly type?: number;
}): Promise<string | null> {
  try {
    return await signedInUser().sign(type === 1 ? 'GBK' : 'UTF-8', signPlainData);
  } catch (error) {
    Log_W('The data of a web page could not be signed', error);
    return null;
  }
}

export async function verifyServerSign(sign: string, data: string): Promise<boolean> {
  try {
    await PeripheralBleService.getInstance().verifyServerSign(sign, data);
    return true;
  } catch (error) {
    Log_W('The data from a web page has no valid signature of the platform', error);
    return false;
  }
}

interface PageRequest {
  /** Path on the platform's server. */
  readonly url: string;
  readonly method: string;
  readonly formData?: unknown;
  readonly headers: Record<string, string>;
}

/** Resolves to the response or, if the request fails, to the error. Both have a `status`. */
export const SSLRequest = ({ url, method, formData, headers }: PageRequest): Promise<unknown> =>
  GENERAL_LOCK_API.GENERAL_LOCK_SSL_REQUEST(url, method, formData, headers).catch(
    (error: unknown) => error,
  );
