import { Log_W } from '@orsel/foundation/log/Log';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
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

/** What a page has posted: without fields, unless it is a record from the platform's own. */
export function parsePostedMessage({ text, url }: PageMessage): Readonly<Record<string, unknown>> {
  if (!isPlatformPage(url)) {
    Log_W('A page that is not of the platform was not heard');
    return {};
  }
  try {
    return parseJsonObject(text);
  } catch {
    // The fault would quote the text, which may hold a password.
    Log_W('A web page sent no record');
    return {};
  }
}

export function parseH5Message(posted: PageMessage): H5Message | undefined {
  const { cmd, data, requestId } = parsePostedMessage(posted);
  return typeof cmd === 'number' ? { cmd, data: data ?? undefined, requestId } : undefined;
}

/** What a page sends may be anything; without fields there are none. */
export const fieldsOf = (data: unknown): Readonly<Record<string, unknown>> =>
  typeof data === 'object' ? { ...data } : {};
