import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import { listenForRings } from '@orsel/framework/lock/listenForRings';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { listenForNextVisitor } from '@orsel/remoteunlock/visit/listenForNextVisitor';
import { fetchVisitor } from '@orsel/remoteunlock/visit/Visitor';
import { observable } from 'mobx';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';

const { H5_MESSAGE_CMD: cmd, WEB_VIEW_TYPE: pageType } = webPages;
const { VIDEO_TALK_PROMPT, VIDEO_MONITOR } = pageType;

/** Values of `type` in the page's messages. */
const VISIT = 0;
const MONITOR = 1;

interface OpenSession {
  readonly type: typeof VISIT | typeof MONITOR;
  /** Written by the page, and sent to the cloud unchanged. */
  readonly params: Readonly<Record<string, unknown>>;
}

/** Store for the pages with live video: a visitor's call, and monitoring. */
export class VideoWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    // The shared command, which closes the screen, also runs.
    [cmd.H5_TO_MINI_APP_EXIT_APP]: () => {
      this.hasPageEndedVisit = true;
    },
    [cmd.H5_TO_MINI_APP_REMOTE_UNLOCK_CANCEL_PARAMS]: (message) => this.saveOpenSession(message),
    [cmd.H5_TO_MINI_APP_REMOTE_OPT_CANCEL_PARAMS]: (message) => this.saveOpenSession(message),
  };

  /** True if the page has ended the visit itself and closed the screen. */
  private hasPageEndedVisit = false;
  /** The visit or the monitoring session to end when the screen closes. */
  private openSession: OpenSession | undefined;
  /** ID of the current visit. The app fetches this ID, because the page doesn't send it. */
  @observable private accessor tid: string | undefined;
  private hasMonitorEnded = false;
  /** Runs when the screen closes, unless it was called before. */
  private readonly endOpenSessionOnce = this.addCleanup(() => this.endOpenSession());

  override componentDidMount(): void {
    super.componentDidMount();
    const { lockInfo } = this;
    if (this.isMonitor) {
      // The ID is empty, because this page shows no visitor.
      listenForRings(this, lockInfo, { canBeReplaced: () => true, tid: () => '' });
    } else if (lockInfo && Number(this.page.type) !== VIDEO_TALK_PROMPT) {
      // `VIDEO_TALK_PROMPT` is only a guide, without a visitor.
      this.followVisits(lockInfo);
    }
  }

  private followVisits(card: CardDeviceInfoModel) {
    const visitorPoll = new Poll(this, {
      fetch: () => fetchVisitor(card),
      onSuccess: (visitor) => {
        this.tid = visitor?.tid ?? '';
      },
      intervalMs: 2000,
      shouldStopOnSuccess: true,
    });
    visitorPoll.start();
    listenForNextVisitor(this, card, {
      canBeReplaced: () => this.hasPageEndedVisit,
      tid: () => this.tid,
      // The page can't switch to the next visitor, so the app opens a new page. The previous visitor needs no
      // refusal any more.
      onNextVisitor: () => {
        this.openSession = undefined;
        this.pageView.replace('remoteVideoWebViewPage', this.page);
      },
    });
  }

  private get isMonitor(): boolean {
    return Number(this.page.type) === VIDEO_MONITOR;
  }

  override onAppStateChanged(): void {
    if (this.appCurrentState === 'background' && this.isMonitor) {
      this.hasMonitorEnded = true;
      this.endOpenSessionOnce();
    } else if (this.appStateActive && this.hasMonitorEnded) {
      this.hasMonitorEnded = false;
      this.pageView.showHUDMessage(strings('lockDetailPage.monitoringEndedTitle'));
      this.pageView.goBack();
    }
  }

  private saveOpenSession({ data }: H5Message) {
    const { type, params } = fieldsOf(data);
    this.openSession =
      type === VISIT || type === MONITOR ? { type, params: fieldsOf(params) } : undefined;
  }

  /**
   * Ends the session that is still open. Otherwise the lock would keep sending video, and no other user could
   * watch.
   */
  private endOpenSession() {
    const { openSession, page } = this;
    if (openSession?.type === MONITOR) {
      generalLocks().callCloseRemoteVideoLookApi(openSession.params);
    } else if (openSession?.type === VISIT && !this.hasPageEndedVisit) {
      generalLocks().callCancelUnlockApi(openSession.params);
    } else if (!openSession && page.tid) {
      // Without valid parameters from the page, ends the monitoring session that the screen was opened with.
      generalLocks().closeRemoteVideoLook(page.tid);
    }
  }
}
