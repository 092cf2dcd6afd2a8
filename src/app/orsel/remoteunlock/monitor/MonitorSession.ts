import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearMonitorTaskId } from '@orsel/generallock/doorMonitoring';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';

const { SUCCESS, FAIL } = remoteOperations.REMOTE_LOOK_OUTSIDE_OPT_LIST_RESULT;

/** Live video that the user has started without a visitor. No other user can watch until it is closed. */
export class MonitorSession {
  private isClosed = false;
  private isReported = false;

  constructor(readonly tid: string) {}

  /** Can be called more than once. */
  close(): void {
    if (!this.isClosed) {
      this.isClosed = true;
      generalLocks().closeRemoteVideoLook(this.tid);
    }
  }

  /** Call this when the lock has closed the session itself. The app then sends no stop request. */
  markClosed(): void {
    this.isClosed = true;
    // Before the next session, the app stops the one whose ID is stored. This one is already closed.
    clearMonitorTaskId(this.tid);
  }

  /** Reports whether the door was visible. Only the first call counts. */
  report(wasVisible: boolean): void {
    if (!this.isReported) {
      this.isReported = true;
      generalLocks().submitRemoteVideoLookOPTResult(this.tid, wasVisible ? SUCCESS : FAIL);
    }
  }
}
