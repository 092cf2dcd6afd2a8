import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearMonitorTaskId } from '@orsel/generallock/doorMonitoring';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';

const { SUCCESS, FAIL } = remoteOperations.REMOTE_LOOK_OUTSIDE_OPT_LIST_RESULT;

/** Live video that the user has started without a visitor. No other user can watch until it is closed. */
export class MonitorSession {
  private isClosed = false;
  private isReported = false;

  constructor(readonly tid: string) {}

  close(): void {
    if (!this.isClosed) {
      this.isClosed = true;
      generalLocks().closeRemoteVideoLook(this.tid);
    }
  }

  /** Call this when the lock has closed the session itself. */
  markClosed(): void {
    this.isClosed = true;
    // Otherwise the app would try to stop this session again before it starts the next one.
    clearMonitorTaskId(this.tid);
  }

  /** Reports to the cloud whether the user has seen the video. Only the first call counts. */
  report(wasVisible: boolean): void {
    if (!this.isReported) {
      this.isReported = true;
      generalLocks().submitRemoteVideoLookOPTResult(this.tid, wasVisible ? SUCCESS : FAIL);
    }
  }
}
