import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { H5Message } from './H5Message';

/** `retCode` for a failure without a specific code. */
export const FAILED = -1;

/** A message from the app to a page: the answer to a command, or an event. */
export interface MessageToPage {
  readonly cmd: number;
  /** 0 for success. */
  readonly retCode: number;
  readonly data?: unknown;
  readonly requestId?: unknown;
}

/** The part of the page's store that commands use. */
export interface PageHost {
  readonly pageView: BaseComponent;
  setCaptureForbidden(isForbidden: boolean): void;
  /** `retCode` is 0 by default. */
  answerPage(message: H5Message, data?: unknown, retCode?: number): void;
}

/**
 * Runs a command from a page, and answers it if the page expects that. If the function throws or rejects, the
 * page receives `FAILED`.
 */
export type PageCommand = (message: H5Message, host: PageHost) => unknown;

/** Keyed by `cmd`. */
export type PageCommands = Readonly<Partial<Record<number, PageCommand>>>;
