import { appWide } from '@orsel/appwide/AppWideController';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { actionBound, observable, runInAction } from 'mobx';
import { HotspotLockStore } from './HotspotLockStore';

/** Milliseconds after which a lock, whose network the phone has joined, must have answered. */
const PATIENCE = 30_000;

export class WifiLockConnectApGuidePageStore extends HotspotLockStore {
  readonly name = 'WifiLockConnectApGuidePageStore';
  @observable accessor apConnectState: 'apart' | 'joining' | 'failed' = 'apart';

  constructor(protected override readonly wanted: ParamsOf<'wifiLockConnectApGuide'>) {
    super(wanted);
  }

  override componentDidMount(): void {
    this.dialogue.open(this.wanted, {
      content: '已与门锁建立连接，退出将无法管理门锁，是否确定退出？',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: inChinese.confirm,
    });
    super.componentDidMount();
  }

  /** After that the lock is found as on every such screen. */
  @actionBound async connectAp(): Promise<void> {
    this.apConnectState = 'joining';
    const phone = appWide();
    const { data: hasJoined } = await phone.connectDeviceAP(this.wanted.connectApInfo);
    if (this.hasEnded) {
      // The user may have left before the phone was there.
      this.dialogue.freeLock();
    } else if (hasJoined) {
      this.after(PATIENCE, () => {
        if (!this.dialogue.hasSpoken) {
          this.dialogue.end();
        }
      });
    } else {
      runInAction(() => {
        this.apConnectState = 'failed';
      });
      this.tellFailure();
    }
  }

  private tellFailure() {
    const { connectApInfo, ...lock } = this.wanted;
    const news = { content: '门锁Wi-Fi连接失败，请重试', confirmBtnTxt: inChinese.confirm };
    tellAndLeave(this.pageView, news, () => {
      this.dialogue.handOn();
      this.pageView.replace('wifiLockIOSConnectAPGuidePage', lock);
    });
  }
}
