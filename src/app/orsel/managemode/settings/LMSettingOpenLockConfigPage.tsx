import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { lockSwitch } from './lockSetting';

class LMSettingOpenLockConfigPageStore extends ManagedLockStore {
  readonly name = 'LMSettingOpenLockConfigPageStore';
  readonly remote = lockSwitch(this, ble.BLE_P_ACTION_PARAM_ID_REMOTE_ENABLED, 'openRemote');
  readonly upload = lockSwitch(this, ble.BLE_P_ACTION_PARAM_ID_UPLOAD_ENABLED, 'uploadLogList');
}

/** Settings for unlocking the door: allowed ways, remote unlocking, and upload of the log. */
export class LMSettingOpenLockConfigPage extends BaseComponent<LMSettingOpenLockConfigPageStore> {
  constructor(props: ScreenProps) {
    super(props, new LMSettingOpenLockConfigPageStore());
  }

  override render() {
    const { store } = this;
    return (
      <Page>
        <CellGroup>
          <NormalTextCell
            title={routeTable.settingLockOpen.title}
            showEntryIcon
            onClick={() => this.navigate('settingLockOpen')}
          />
        </CellGroup>
        <CellGroup title="以下功能仅在门锁联网时可用">
          <SettingSwitch
            title="远程开锁"
            subTitle="通过手机 APP 远程安全开启门锁"
            setting={store.remote}
          />
          <SettingSwitch
            title="开锁记录"
            subTitle="通过手机 APP 实时查看开锁记录"
            setting={store.upload}
          />
        </CellGroup>
      </Page>
    );
  }
}
