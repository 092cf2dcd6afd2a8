import type { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';

/** What a person or a test has the lock do out of the ordinary. */
export interface LockFaults {
  /** Refuses the next command. */
  refuse?: keyof typeof BleErrorCode;
  /** Answers nothing. */
  silent?: boolean;
  /** Does what it is told, but its answers with this number are lost. */
  lostAnswer?: number;
  /** Another phone is being served. */
  busy?: boolean;
  /** How joining a network ends: 1 still connecting, 100 not found, 101 refused. */
  joinResult?: number;
  /** Somebody takes the batteries out while it changes its firmware. */
  losesPower?: boolean;
  /** How adding a key ends; 0 is good. */
  enrolmentResult?: number;
  /** How binding a phone ends; 0 is good. */
  bondResult?: number;
  /** Asks for the certificate in the older, shorter form. */
  oldRequest?: boolean;
  /** Doesn't tell its volume. */
  noVolume?: boolean;
}
