import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { AddMethod, DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { removeDevice } from '@orsel/framework/devices/removeDevice';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { inChinese } from '@orsel/i18n/inChinese';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, observableRef } from 'mobx';

/** Only locks with a keypad have a management mode. */
const keypadAddMethods: readonly (AddMethod | undefined)[] = [
  'TLD6KeyboardBle',
  'TLNormalKeyboardBle',
  'TLKeyboardSoftAP',
];

export class LockInfoPageStore extends BasePageStore {
  readonly name = 'LockInfoPageStore';
  @observableRef accessor profile: DeviceProfile | undefined;
  @observableRef accessor newVersion: LockVersion | undefined;

  constructor(readonly card: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    const { card } = this;
    this.request(tolvinLocks().checkLockVersion(card), {
      onSuccess: (version) => {
        // D1 locks report no version.
        if (version && 'currentVersion' in version) {
          card.currentVersion = version.currentVersion || card.currentVersion;
          this.newVersion = version.newVersion ? version : undefined;
        }
      },
      isBackground: true,
    });
    this.request(cards().getDeviceProfileByDeviceInfo(card), {
      onSuccess: (profile) => {
        this.profile = profile ?? undefined;
      },
      isBackground: true,
    });
  }

  get canSetRemotely(): boolean {
    return !!this.card.featuresProfile?.some(({ Code }) => Code === 'RemoteSet');
  }

  get canOpenManagementMode(): boolean {
    return (
      // NORMAL: this phone can use the lock.
      this.card.showType === locks.LOCK_INFO_SHOW_TYPE_NORMAL &&
      keypadAddMethods.includes(this.profile?.AddMethod)
    );
  }

  @actionBound rename(): void {
    const { card } = this;
    this.pageView.navigate('editInfo', {
      type: 'changeLockName',
      params: { lockSn: card.lockSn },
      textValue: card.name,
      lockInfo: card,
      title: '设置设备名称',
    });
  }

  @actionBound async deleteLock(): Promise<void> {
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: '删除设备',
      content: '确定删除当前设备？',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: inChinese.confirm,
      isDestructive: true,
    });
    if (isConfirmed) {
      await removeDevice(this, this.card);
    }
  }
}
