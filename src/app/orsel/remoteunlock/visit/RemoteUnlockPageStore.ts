import { appWide } from '@orsel/appwide/AppWideController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { listenForRings } from '@orsel/framework/lock/listenForRings';
import { Poll } from '@orsel/framework/Poll';
import { observable } from 'mobx';
import { AutoClose } from '../AutoClose';
import { openVisitorPage } from './openVisitorPage';
import { fetchVisitor, type Visitor } from './Visitor';

export interface WaitingParams {
  lockInfo: CardDeviceInfoModel;
  lockSn: string;
  lockName: string;
  /** 1 for a visitor who has already rung: the screen closes if they have left. 0 to wait for a visitor. */
  fromPage?: number;
}

const WAIT_TIMEOUT_S = 90;

const CLOSE_DELAY_S = 3;
const D1_CLOSE_DELAY_S = 2;

const CALL_DELAY_MS = 1000;

/** Polls for a visitor until one rings or the time is up. */
export class RemoteUnlockPageStore extends BasePageStore {
  readonly name = 'RemoteUnlockPageStore';
  /** Seconds left. 0 means that no visitor has rung in time. */
  @observable accessor timeLeft = WAIT_TIMEOUT_S;
  private readonly autoClose = new AutoClose(this);
  private stopCounting: () => void = () => undefined;

  readonly visitorPoll = new Poll<Visitor | null>(this, {
    fetch: () => fetchVisitor(this.params.lockInfo),
    onSuccess: (visitor) => (visitor ? this.onVisitor(visitor) : this.onNoVisitor()),
    intervalMs: 2000,
  });

  constructor(readonly params: WaitingParams) {
    super();
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const controller = appWide();
    this.stopCounting = this.countDown(WAIT_TIMEOUT_S, (left) => {
      this.timeLeft = left;
      if (left === 0) {
        this.autoClose.start(this.params.lockInfo.D1Lock ? D1_CLOSE_DELAY_S : CLOSE_DELAY_S);
      }
    });
    // While the screen is about to close by itself, the back key does nothing.
    this.addBackKeyListener(() => this.timeLeft === 0);
    this.visitorPoll.start();
    listenForRings(this, this.params.lockInfo, {
      // By the screen of a visitor at another door.
      canBeReplaced: () => true,
      // `visitorPoll` already handles visitors at this door.
      onOwnDoorNotice: () => undefined,
    });
    controller.loadSoundPlay();
    this.addCleanup(controller.releaseSound);
  }

  private onVisitor(visitor: Visitor) {
    this.visitorPoll.stop();
    this.stopCounting();
    // The visitor may have rung just before the time was up.
    this.autoClose.cancel();
    appWide().playSound();
    const { lockInfo } = this.params;
    if (visitor.call) {
      // Gives the lock time to join the call.
      this.runAfter(CALL_DELAY_MS, () => openVisitorPage(this, lockInfo, visitor));
    } else {
      openVisitorPage(this, lockInfo, visitor);
    }
  }

  private onNoVisitor() {
    const { fromPage, lockInfo } = this.params;
    if (this.timeLeft === 0) {
      this.visitorPoll.stop();
    } else if (fromPage === 1 && !lockInfo.D1Lock) {
      // The visitor has already left. For D1 locks, the screen waits for the next ring instead.
      this.visitorPoll.stop();
      this.pageView.showHUDMessage('未收到门锁呼叫');
      this.pageView.goBack();
    }
  }
}
