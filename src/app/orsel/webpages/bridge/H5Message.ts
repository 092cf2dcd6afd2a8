import { Log_W } from '@orsel/foundation/log/Log';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import type { PageMessage } from '@platform/webView.types';
import { isPlatformPage } from './platformPages';

/** A command from a web page to the app. */
export interface H5Message {
  /** An `H5_MESSAGE_CMD`. */
  readonly cmd: number;
  /** Any value from the page, not validated. Undefined if it is missing or null. */
  readonly data: unknown;
  /** Chosen by the page, to match the answer to its command. */
  readonly requestId: unknown;
}

/**
 * Parses a message from a page. Returns an empty object if the page belongs to another site, or if the text
 * isn't valid JSON.
 */
export function parsePostedMessage({ text, url }: PageMessage): Readonly<Record<string, unknown>> {
  if (!isPlatformPage(url)) {
    Log_W("Ignored a message from a page that doesn't belong to the platform");
    return {};
  }
  try {
    return parseJsonObject(text);
  } catch {
    // Doesn't log the error: it quotes the text, which may contain a password.
    Log_W('The message from a web page is not an object');
    return {};
  }
}

export function parseH5Message(posted: PageMessage): H5Message | undefined {
  const { cmd, data, requestId } = parsePostedMessage(posted);
  return typeof cmd === 'number' ? { cmd, data: data ?? undefined, requestId } : undefined;
}

/** Returns the fields of an object from a page, or an empty object for any other value. */
export const fieldsOf = (data: unknown): Readonly<Record<string, unknown>> =>
  typeof data === 'object' ? { ...data } : {};
