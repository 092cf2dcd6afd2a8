import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import { listenForRings } from '@orsel/framework/lock/listenForRings';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { followNextRing } from '@orsel/remoteunlock/visit/followNextRing';
import { fetchVisitor } from '@orsel/remoteunlock/visit/Visitor';
import { observable } from 'mobx';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';

const { H5_MESSAGE_CMD: cmd, WEB_VIEW_TYPE: kind } = webPages;
const { VIDEO_TALK_PROMPT, VIDEO_MONITOR } = kind;

/** What a page leaves open when it goes. */
const VISIT = 0;
const MONITOR = 1;

interface OpenSession {
  readonly type: typeof VISIT | typeof MONITOR;
  /** For the cloud, as the page has written them. */
  readonly params: Readonly<Record<string, unknown>>;
}

/** The pages with a door's camera: the talk with a visitor, and the look outside. */
export class VideoWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_EXIT_APP]: () => {
      this.hasPageEnded = true;
    },
    [cmd.H5_TO_MINI_APP_REMOTE_UNLOCK_CANCEL_PARAMS]: (message) => this.saveOpenSession(message),
    [cmd.H5_TO_MINI_APP_REMOTE_OPT_CANCEL_PARAMS]: (message) => this.saveOpenSession(message),
  };

  /** The page has brought the visit to its end itself. */
  private hasPageEnded = false;
  private openSession: OpenSession | undefined;
  /** Whom the page is about: it finds them itself at the same time, and doesn't tell. */
  @observable private accessor tid: string | undefined;
  private hasMonitorEnded = false;
  private readonly closeOpenSession = this.untilUnmount(() => this.endOpenSession());

  override componentDidMount(): void {
    super.componentDidMount();
    const { lockInfo } = this;
    if (this.isMonitor) {
      listenForRings(this, lockInfo, { canBeReplaced: () => true, tid: () => '' });
    } else if (lockInfo && Number(this.page.type) !== VIDEO_TALK_PROMPT) {
      this.followVisits(lockInfo);
    }
  }

  private followVisits(card: CardDeviceInfoModel) {
    const present = new Poll(this, {
      fetch: () => fetchVisitor(card),
      onSuccess: (visitor) => {
        this.tid = visitor?.tid ?? '';
      },
      intervalMs: 2000,
      shouldStopOnSuccess: true,
    });
    present.start();
    followNextRing(this, card, {
      canBeReplaced: () => this.hasPageEnded,
      tid: () => this.tid,
      // A page doesn't look for the next visitor. When it goes, there is nobody left to refuse.
      onNextVisitor: () => {
        this.openSession = undefined;
        this.pageView.replace('remoteVideoWebViewPage', this.page);
      },
    });
  }

  private get isMonitor(): boolean {
    return Number(this.page.type) === VIDEO_MONITOR;
  }

  /** Nobody watches from behind other apps: the lock ends it at once, and the screen goes on return. */
  override onAppStateChanged(): void {
    if (this.appCurrentState === 'background' && this.isMonitor) {
      this.hasMonitorEnded = true;
      this.closeOpenSession();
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

  /** Otherwise the lock would go on sending, and nobody else could look. */
  private endOpenSession() {
    const { openSession, page } = this;
    if (openSession?.type === MONITOR) {
      generalLocks().callCloseRemoteVideoLookApi(openSession.params);
    } else if (openSession?.type === VISIT && !this.hasPageEnded) {
      generalLocks().callCancelUnlockApi(openSession.params);
    } else if (!openSession && page.tid) {
      generalLocks().closeRemoteVideoLook(page.tid);
    }
  }
}
