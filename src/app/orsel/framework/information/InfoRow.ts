import type { LockVersion } from '@orsel/cloud/api/responses/locks';

/** A row of an information screen, with an optional action. */
export interface InfoRow {
  title: string;
  value: string;
  extParams?:
    | { type: 'copy' | 'callPhone' | 'openBrowser' }
    | { type: 'popNewVersion'; data: LockVersion };
}
