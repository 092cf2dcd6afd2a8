/*
 * Shows a switch for unlocking with the phone, and a sign-out button in the footer. Both are wired
 * straight to the store, and the page keeps no state of its own.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { SettingPageStore } from './SettingPageStore';

/**
 * Needs no observer, because render only passes quickUnlock on and reads no value from it.
 * Following its changes is left to SettingSwitch.
 */
export class SettingPage extends BaseComponent<SettingPageStore> {
  constructor(props: ScreenProps) {
    super(props, new SettingPageStore());
  }

  override render() {
    const { store } = this;
    return (
      <Page footer={<Button kind="quiet" title="退出登录" onPress={store.logout} />}>
        <CellGroup title="开锁管理">
          <SettingSwitch
            title="手机快捷开锁"
            subTitle={'保持蓝牙开启及 APP 运行状态即可开锁\n（仅 B3 支持蓝牙后台无感开锁）'}
            setting={store.quickUnlock}
          />
        </CellGroup>
      </Page>
    );
  }
}
