/*
 * Lays out the settings screen: a group with the switch for quick unlocking, and a foot with the
 * button for signing out. Pressing that button goes through the store's logout, which asks for
 * confirmation first. Being an arrow function held in a field, logout keeps its store when passed
 * as a bare callback.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { SwitchCell } from '@components/SwitchCell';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { View } from 'react-native';
import { pageStyles } from '../pageStyles';
import { SettingPageStore } from './SettingPageStore';

/**
 * Lets render track the observables it reads, so a change to them redraws the page without
 * setState.
 */
@observer
export class SettingPage extends BaseComponent<SettingPageStore> {
  constructor(props: ScreenProps) {
    super(props, new SettingPageStore());
  }

  override render() {
    const { store } = this;
    return (
      <View style={pageStyles.page}>
        <CellGroup title="开锁管理">
          <SwitchCell
            title="手机快捷开锁"
            subTitle={'保持蓝牙开启及 APP 运行状态即可开锁\n（仅 B3 支持蓝牙后台无感开锁）'}
            value={store.isOpenQuick}
            onValueChange={store.updateIsOpenQuick}
          />
        </CellGroup>
        <View style={pageStyles.foot}>
          <Button kind="quiet" title="退出登录" onPress={store.logout} />
        </View>
      </View>
    );
  }
}
