import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { H5Message } from './H5Message';

/** What went wrong, as far as pages are told. */
export const FAILED = -1;

/** What the app tells a page: how a command ended, or news of its own. */
export interface H5Reply {
  readonly cmd: number;
  /** 0: it went well. */
  readonly retCode: number;
  readonly data?: unknown;
  readonly requestId?: unknown;
}

/** The store of the page's screen, as commands see it. */
export interface PageHost {
  readonly pageView: BaseComponent;
  setCaptureForbidden(isForbidden: boolean): void;
  /** Tells the page how its command ended: well, unless there is a `retCode`. */
  answerPage(message: H5Message, data?: unknown, retCode?: number): void;
}

/** Not every command has an answer. One that fails unexpectedly is answered for. */
export type PageCommand = (message: H5Message, host: PageHost) => unknown;

/** By `cmd`. */
export type PageCommands = Readonly<Partial<Record<number, PageCommand>>>;
