import type { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';

/** Faults for tests and for the simulator page. */
export interface LockFaults {
  /** Rejects the next command with this error. */
  refuse?: keyof typeof BleErrorCode;
  /** Ignores all commands. */
  silent?: boolean;
  /** Command code of an answer that never reaches the phone. The lock still runs the command. */
  lostAnswer?: number;
  /** Rejects the phone, as if another phone were connected. */
  busy?: boolean;
  /** Result of joining a network: 1 in progress, 100 not found, 101 wrong password. */
  joinResult?: number;
  /** Loses power during a firmware update and keeps the old firmware. */
  losesPower?: boolean;
  /** Result code of adding a key; 0 is success. */
  enrolmentResult?: number;
  /** Result code of binding a phone; 0 is success. */
  bondResult?: number;
  /** Requests the phone's certificate in the older format, without the lock's serial. */
  oldCertificateRequest?: boolean;
  /** Leaves the volume out of its configuration. */
  noVolume?: boolean;
}
