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
  /** 1: as far as the home screen knows, somebody has rung. */
  fromPage?: number;
}

/** In seconds. */
const WAIT_TIMEOUT_S = 90;

const CLOSE_DELAY_S = 3;
const D1_CLOSE_DELAY_S = 2;

/** In milliseconds. */
const CALL_DELAY_MS = 1000;

/** Waits until somebody rings. */
export class RemoteUnlockPageStore extends BasePageStore {
  readonly name = 'RemoteUnlockPageStore';
  /** With 0 nobody has come. */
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
    const phone = appWide();
    this.stopCounting = this.countDown(WAIT_TIMEOUT_S, (left) => {
      this.timeLeft = left;
      if (left === 0) {
        this.autoClose.start(this.params.lockInfo.D1Lock ? D1_CLOSE_DELAY_S : CLOSE_DELAY_S);
      }
    });
    // Once nobody has come, the screen closes by itself.
    this.addBackKeyListener(() => this.timeLeft === 0);
    this.visitorPoll.start();
    listenForRings(this, this.params.lockInfo, {
      canBeReplaced: () => true,
      // Whoever rings here is what the screen waits for.
      onOwnDoorRing: () => undefined,
    });
    phone.loadSoundPlay();
    this.untilUnmount(phone.releaseSound);
  }

  private onVisitor(visitor: Visitor) {
    this.visitorPoll.stop();
    this.stopCounting();
    // They may have rung in the last moment.
    this.autoClose.cancel();
    appWide().playSound();
    const { lockInfo } = this.params;
    if (visitor.call) {
      // The lock needs a moment to join the call.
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
      // Whoever has rung is gone. The cloud of D1 locks may only hear of them later than the phone.
      this.visitorPoll.stop();
      this.pageView.showHUDMessage('未收到门锁呼叫');
      this.pageView.goBack();
    }
  }
}
