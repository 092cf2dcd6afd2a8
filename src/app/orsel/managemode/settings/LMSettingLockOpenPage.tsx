import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { LMSettingLockOpenPageStore } from './LMSettingLockOpenPageStore';

/** Switches for the ways to open the door. */
export class LMSettingLockOpenPage extends BaseComponent<LMSettingLockOpenPageStore> {
  constructor(props: ScreenProps) {
    super(props, new LMSettingLockOpenPageStore());
  }

  override render() {
    const { modes, canUnlockByPhone } = this.store;
    return (
      <Page>
        <CellGroup>
          <SettingSwitch title="密码开锁" setting={modes.openUserPwd} />
          <SettingSwitch title="指纹开锁" setting={modes.fingerEnable} />
          <SettingSwitch
            title="刷卡开锁"
            subTitle="允许 NFC 门卡和 NFC 手机刷卡开锁"
            setting={modes.cardEnable}
          />
          {canUnlockByPhone && <SettingSwitch title="手机蓝牙开锁" setting={modes.phoneEnable} />}
        </CellGroup>
      </Page>
    );
  }
}
