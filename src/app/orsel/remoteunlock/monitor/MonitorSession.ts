import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearMonitorTaskId } from '@orsel/generallock/doorMonitoring';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';

const { SUCCESS, FAIL } = remoteOperations.REMOTE_LOOK_OUTSIDE_OPT_LIST_RESULT;

/** A lock shows its door to this user, and to nobody else until that is closed. */
export class MonitorSession {
  private isClosed = false;
  private isReported = false;

  constructor(readonly tid: string) {}

  /** Whoever comes first: the user, the lock, or the end of the screen. */
  close(): void {
    if (!this.isClosed) {
      this.isClosed = true;
      generalLocks().closeRemoteVideoLook(this.tid);
    }
  }

  /** The lock has closed it. */
  recordClosed(): void {
    this.isClosed = true;
    clearMonitorTaskId(this.tid);
  }

  /** Whether the door could be seen. The first word counts. */
  report(isSeen: boolean): void {
    if (!this.isReported) {
      this.isReported = true;
      generalLocks().submitRemoteVideoLookOPTResult(this.tid, isSeen ? SUCCESS : FAIL);
    }
  }
}
