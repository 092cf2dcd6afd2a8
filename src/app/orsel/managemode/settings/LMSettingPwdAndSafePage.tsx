import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { lockSwitch } from './lockSetting';

class LMSettingPwdAndSafePageStore extends ManagedLockStore {
  readonly name = 'LMSettingPwdAndSafePageStore';
  readonly antiPry = lockSwitch(this, ble.BLE_P_ACTION_PARAM_ID_ANTI_PRY_ENABLED, 'thiefPry');
}

export class LMSettingPwdAndSafePage extends BaseComponent<LMSettingPwdAndSafePageStore> {
  constructor(props: ScreenProps) {
    super(props, new LMSettingPwdAndSafePageStore());
  }

  override render() {
    return (
      <Page>
        <CellGroup>
          <NormalTextCell
            title="修改管理密码"
            showEntryIcon
            onClick={() => this.navigate('setAdminPwd', { hasBack: true })}
          />
        </CellGroup>
        <CellGroup>
          <SettingSwitch
            title="盗撬报警"
            subTitle="检测到异常撬动时进行报警"
            setting={this.store.antiPry}
          />
        </CellGroup>
      </Page>
    );
  }
}
