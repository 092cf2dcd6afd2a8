import { Log_W } from '@orsel/foundation/log/Log';
import { jsonRecord } from '@orsel/foundation/utils/jsonRecord';
import type { PageMessage } from '@platform/webView.types';
import { isPlatformPage } from './platformPages';

/** One thing that a page asks of the app. */
export interface H5Message {
  /** Of `H5_MESSAGE_CMD`. */
  readonly cmd: number;
  /** Whatever the page has put there; undefined for nothing. */
  readonly data: unknown;
  /** Chosen by the page, which finds the answer by it. */
  readonly requestId: unknown;
}

/** Reads what a page has posted: nothing, unless it is a message of the platform's own. */
export function readH5Message({ text, address }: PageMessage): H5Message | undefined {
  if (!isPlatformPage(address)) {
    Log_W('A page that is not of the platform was not heard');
    return undefined;
  }
  try {
    const { cmd, data, requestId } = jsonRecord(text);
    return typeof cmd === 'number' ? { cmd, data: data ?? undefined, requestId } : undefined;
  } catch {
    // The fault would quote the text, which may hold a password.
    Log_W('A web page sent no record');
    return undefined;
  }
}
