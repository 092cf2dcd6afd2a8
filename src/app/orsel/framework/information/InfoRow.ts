import type { LockVersion } from '@orsel/cloud/api/responses/locks';

/** A row of an information screen, with an optional action. */
export interface InfoRow {
  title: string;
  value: string;
  /** What a tap on the row does. */
  extParams?:
    | { type: 'copy' | 'callPhone' | 'openBrowser' }
    | { type: 'popNewVersion'; data: LockVersion };
}
