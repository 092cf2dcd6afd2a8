import { appWide } from '@orsel/appwide/AppWideController';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { actionBound, observable, runInAction } from 'mobx';
import { HotspotLockStore } from './HotspotLockStore';

const LOCK_CONNECTION_TIMEOUT_MS = 30_000;

export class WifiLockConnectApGuidePageStore extends HotspotLockStore {
  readonly name = 'WifiLockConnectApGuidePageStore';
  @observable accessor apConnectState: 'idle' | 'joining' | 'failed' = 'idle';

  constructor(protected override readonly params: ParamsOf<'wifiLockConnectApGuide'>) {
    super(params);
  }

  override componentDidMount(): void {
    this.lockLogin.start(this.params, {
      // Shown if the user presses the back key while typing the management password.
      content: '已与门锁建立连接，退出将无法管理门锁，是否确定退出？',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: inChinese.confirm,
    });
    super.componentDidMount();
  }

  /** Joins the lock's hotspot. The base class then connects to the lock. */
  @actionBound async connectAp(): Promise<void> {
    this.apConnectState = 'joining';
    const app = appWide();
    const { data: hasJoined } = await app.connectDeviceAP(this.params.connectApInfo);
    if (this.isUnmounted) {
      // Makes the phone leave the hotspot again.
      this.lockLogin.releaseLock();
    } else if (hasJoined) {
      this.runAfter(LOCK_CONNECTION_TIMEOUT_MS, () => {
        // The app sends a command as soon as it is connected, so without one, the connection has failed.
        if (!this.lockLogin.hasSentCommand) {
          this.lockLogin.fail();
        }
      });
    } else {
      runInAction(() => {
        this.apConnectState = 'failed';
      });
      this.showJoinError();
    }
  }

  private showJoinError() {
    const { connectApInfo, ...lock } = this.params;
    const popup = { content: '门锁Wi-Fi连接失败，请重试', confirmBtnTxt: inChinese.confirm };
    showPopupAndGoBack(this.pageView, popup, () => {
      // Otherwise this screen would close the next screen's connection to the lock.
      this.lockLogin.handOverConnection();
      // Despite its name, the next screen is for Android too.
      this.pageView.replace('wifiLockIOSConnectAPGuidePage', lock);
    });
  }
}
