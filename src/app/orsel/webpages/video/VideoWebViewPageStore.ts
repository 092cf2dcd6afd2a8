import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import { followRings } from '@orsel/framework/lock/listenForRings';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { followNextRing } from '@orsel/remoteunlock/visit/followNextRing';
import { visitorAt } from '@orsel/remoteunlock/visit/Visitor';
import { observable } from 'mobx';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';

const { H5_MESSAGE_CMD: cmd, WEB_VIEW_TYPE: kind } = webPages;
const { VIDEO_TALK_PROMPT, VIDEO_MONITOR } = kind;

/** What a page leaves open when it goes. */
const VISIT = 0;
const LOOK = 1;

interface Leftover {
  readonly type: typeof VISIT | typeof LOOK;
  /** For the cloud, as the page has written them. */
  readonly params: Readonly<Record<string, unknown>>;
}

/** The pages with a door's camera: the talk with a visitor, and the look outside. */
export class VideoWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_EXIT_APP]: () => {
      this.hasPageEnded = true;
    },
    [cmd.H5_TO_MINI_APP_REMOTE_UNLOCK_CANCEL_PARAMS]: (message) => this.keepLeftover(message),
    [cmd.H5_TO_MINI_APP_REMOTE_OPT_CANCEL_PARAMS]: (message) => this.keepLeftover(message),
  };

  /** The page has brought the visit to its end itself. */
  private hasPageEnded = false;
  private leftover: Leftover | undefined;
  /** Whom the page is about: it finds them itself at the same time, and doesn't tell. */
  @observable private accessor tid: string | undefined;
  private isOver = false;
  private readonly closeLeftover = this.untilUnmount(() => this.endLeftover());

  override componentDidMount(): void {
    super.componentDidMount();
    const { lockInfo } = this;
    if (this.isLook) {
      followRings(this, lockInfo, { givesWay: () => true, tid: () => '' });
    } else if (lockInfo && Number(this.page.type) !== VIDEO_TALK_PROMPT) {
      this.followVisits(lockInfo);
    }
  }

  private followVisits(card: CardDeviceInfoModel) {
    const present = new Poll(this, {
      ask: () => visitorAt(card),
      take: (visitor) => {
        this.tid = visitor?.tid ?? '';
      },
      gap: 2000,
      untilAnswered: true,
    });
    present.start();
    followNextRing(this, card, {
      givesWay: () => this.hasPageEnded,
      tid: () => this.tid,
      // A page doesn't look for the next visitor. When it goes, there is nobody left to refuse.
      lead: () => {
        this.leftover = undefined;
        this.pageView.replace('remoteVideoWebViewPage', this.page);
      },
    });
  }

  private get isLook(): boolean {
    return Number(this.page.type) === VIDEO_MONITOR;
  }

  /** Nobody watches from behind other apps: the lock ends it at once, and the screen goes on return. */
  override onAppStateChanged(): void {
    if (this.appCurrentState === 'background' && this.isLook) {
      this.isOver = true;
      this.closeLeftover();
    } else if (this.appStateActive && this.isOver) {
      this.isOver = false;
      this.pageView.showHUDMessage(strings('lockDetailPage.monitoringEndedTitle'));
      this.pageView.goBack();
    }
  }

  private keepLeftover({ data }: H5Message) {
    const { type, params } = fieldsOf(data);
    this.leftover =
      type === VISIT || type === LOOK ? { type, params: fieldsOf(params) } : undefined;
  }

  /** Otherwise the lock would go on sending, and nobody else could look. */
  private endLeftover() {
    const { leftover, page } = this;
    if (leftover?.type === LOOK) {
      generalLocks().callCloseRemoteVideoLookApi(leftover.params);
    } else if (leftover?.type === VISIT && !this.hasPageEnded) {
      generalLocks().callCancelUnlockApi(leftover.params);
    } else if (!leftover && page.tid) {
      generalLocks().closeRemoteVideoLook(page.tid);
    }
  }
}
