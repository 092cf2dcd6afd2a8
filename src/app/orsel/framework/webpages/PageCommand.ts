import type { BaseComponent } from '../BaseComponent';
import type { H5Message } from './H5Message';

/** What went wrong, as far as pages are told. */
export const FAILED = -1;

/** The store of the page's screen, as commands see it. */
export interface PageHost {
  readonly pageView: BaseComponent;
  /** Tells the page how its command ended: well, unless there is a `retCode`. */
  answerPage(message: H5Message, data?: unknown, retCode?: number): void;
}

/** By `cmd`. Not every command has an answer. */
export type PageCommands = Readonly<
  Partial<Record<number, (message: H5Message, host: PageHost) => void>>
>;
