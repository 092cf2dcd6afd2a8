import { webPages } from '@orsel/foundation/constants/webPages';
import { followRings } from '@orsel/framework/lock/followRings';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';

const { H5_MESSAGE_CMD: cmd } = webPages;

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

  override componentDidMount(): void {
    super.componentDidMount();
    const { type } = this.page;
    if (Number(type) !== webPages.WEB_VIEW_TYPE.VIDEO_TALK_PROMPT) {
      const isLook = Number(type) === webPages.WEB_VIEW_TYPE.VIDEO_MONITOR;
      followRings(this, this.lockInfo, { givesWay: () => isLook || this.hasPageEnded });
    }
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.endLeftover();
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
