import type { LockVersion } from '@orsel/cloud/api/responses/locks';

/** A labelled value, and what a press on it does. */
export interface InfoRow {
  title: string;
  value: string;
  extParams?:
    | { type: 'copy' | 'callPhone' | 'openBrowser' }
    /** Tells of newer firmware. */
    | { type: 'popNewVersion'; data: LockVersion };
}
