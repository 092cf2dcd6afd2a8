import { appWide } from '@orsel/appwide/AppWideController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { followRings } from '@orsel/framework/lock/listenForRings';
import { Poll } from '@orsel/framework/Poll';
import { observable } from 'mobx';
import { SelfClosing } from '../AutoClose';
import { toVisitor } from './openVisitorPage';
import { type Visitor, visitorAt } from './Visitor';

export interface WaitingParams {
  lockInfo: CardDeviceInfoModel;
  lockSn: string;
  lockName: string;
  /** 1: as far as the home screen knows, somebody has rung. */
  fromPage?: number;
}

/** In seconds. */
const PATIENCE = 90;

const TIME_TO_READ = 3;
const D1_TIME_TO_READ = 2;

/** In milliseconds. */
const TO_CALL = 1000;

/** Waits until somebody rings. */
export class RemoteUnlockPageStore extends BasePageStore {
  readonly name = 'RemoteUnlockPageStore';
  /** With 0 nobody has come. */
  @observable accessor timeLeft = PATIENCE;
  private readonly closing = new SelfClosing(this);
  private stopCounting: () => void = () => undefined;

  readonly door = new Poll<Visitor | null>(this, {
    ask: () => visitorAt(this.params.lockInfo),
    take: (visitor) => (visitor ? this.receive(visitor) : this.missVisitor()),
    gap: 2000,
  });

  constructor(readonly params: WaitingParams) {
    super();
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const phone = appWide();
    this.stopCounting = this.countDown(PATIENCE, (left) => {
      this.timeLeft = left;
      if (left === 0) {
        this.closing.begin(this.params.lockInfo.D1Lock ? D1_TIME_TO_READ : TIME_TO_READ);
      }
    });
    // Once nobody has come, the screen closes by itself.
    this.addBackKeyListener(() => this.timeLeft === 0);
    this.door.start();
    followRings(this, this.params.lockInfo, {
      givesWay: () => true,
      // Whoever rings here is what the screen waits for.
      onRingHere: () => undefined,
    });
    phone.loadSoundPlay();
    this.untilUnmount(phone.releaseSound);
  }

  private receive(visitor: Visitor) {
    this.door.stop();
    this.stopCounting();
    // They may have rung in the last moment.
    this.closing.end();
    appWide().playSound();
    const { lockInfo } = this.params;
    if (visitor.call) {
      // The lock needs a moment to join the call.
      this.after(TO_CALL, () => toVisitor(this, lockInfo, visitor));
    } else {
      toVisitor(this, lockInfo, visitor);
    }
  }

  private missVisitor() {
    const { fromPage, lockInfo } = this.params;
    if (this.timeLeft === 0) {
      this.door.stop();
    } else if (fromPage === 1 && !lockInfo.D1Lock) {
      // Whoever has rung is gone. The cloud of D1 locks may only hear of them later than the phone.
      this.door.stop();
      this.pageView.showHUDMessage('未收到门锁呼叫');
      this.pageView.goBack();
    }
  }
}
