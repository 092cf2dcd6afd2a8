import type { NetConfigStartInfo } from '@orsel/cloud/api/responses/d1';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { Poll } from '@orsel/framework/Poll';
import { inChinese } from '@orsel/i18n/inChinese';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { actionBound } from 'mobx';
import { cancelSetupOnLock } from './SetupComponent';

/** Used for locks that don't send their model. Despite its name, `Tolvin_L7L7X` is a D1 lock. */
const DEFAULT_MODEL = CONSTANT.DEVICE_PROFILE.DeviceModel.Tolvin_L7L7X;

/** Used on all phones, despite its name. */
export class IOSConnectAPGuidePageStore extends BasePageStore {
  readonly name = 'IOSConnectAPGuidePageStore';
  /** Polls until the phone has joined the lock's hotspot and the lock answers. */
  private readonly lockPoll = new Poll(this, {
    fetch: () => lockSetup().checkNetConfigCommunication(),
    onSuccess: (lock) => lock && this.handleLockFound(lock),
    intervalMs: 4000,
  });

  constructor(private readonly deviceProfile: DeviceProfile) {
    super();
  }

  override componentDidMount(): void {
    this.lockPoll.start();
  }

  @actionBound openWifiSettings() {
    return this.request(lockSetup().openSystemWifiView());
  }

  private handleLockFound({ deviceModel }: NetConfigStartInfo) {
    this.lockPoll.stop();
    if ((deviceModel || DEFAULT_MODEL) === this.deviceProfile.DeviceModel) {
      this.pageView.replace('selectNetConfigWifi');
      return;
    }
    const popup = {
      headerTitle: '提示',
      content: '当前门锁添加入口错误，请选择正确的设备添加入口',
      confirmBtnTxt: inChinese.confirm,
    };
    // With a callback, `showPopupAndGoBack` doesn't go back by itself.
    showPopupAndGoBack(this.pageView, popup, () => {
      cancelSetupOnLock();
      this.pageView.goBack();
    });
  }
}
