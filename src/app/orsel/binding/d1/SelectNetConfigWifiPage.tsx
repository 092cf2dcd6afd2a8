import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { FieldGroup } from '@components/FieldGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { PasswordField } from '@components/PasswordField';
import type { WifiNetworkRow } from '@orsel/cloud/api/responses/d1';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { SelectNetConfigWifiPageStore } from './SelectNetConfigWifiPageStore';
import { SetupComponent } from './SetupComponent';
import { WifiRequirements } from './WifiRequirements';

/** The user chooses one of the Wi-Fi networks that the lock has found. */
@observer
export class SelectNetConfigWifiPage extends SetupComponent<SelectNetConfigWifiPageStore> {
  constructor(props: ScreenProps) {
    super(props, new SelectNetConfigWifiPageStore());
  }

  protected override header(): StackNavigationOptions {
    return {
      headerLeft: () => <HeaderBackButton onPress={this.leave} />,
      headerRight: () => <HeaderButton title="刷新" onPress={this.store.refresh} />,
    };
  }

  override render() {
    const { networks, refresh } = this.store;
    const emptyState = {
      icon: 'wifiOff',
      text: '门锁没有搜索到 Wi-Fi 网络',
      action: { title: '刷新', onPress: refresh },
    } as const;
    return (
      <Page footer={this.renderButtons()}>
        <WifiRequirements title="选择设备要连接的 Wi-Fi ⽹络" />
        <LoadableView data={networks} empty={emptyState}>
          {(list) => this.renderChoice(list)}
        </LoadableView>
      </Page>
    );
  }

  private renderChoice(list: readonly WifiNetworkRow[]) {
    const { chosen, isExpand, toggleNetworkList, pick, needsPassword, wifiPwd, changePassword } =
      this.store;
    return (
      <>
        <CellGroup>
          <NormalTextCell
            title={chosen?.SSID ?? ''}
            onClick={toggleNetworkList}
            rightIcon={() => (
              <Icon name={isExpand ? 'chevronDown' : 'chevronRight'} color={COLOR.COLOR_929292} />
            )}
          />
        </CellGroup>
        {isExpand && (
          <OptionGroup
            options={list.map(({ SSID }) => ({ value: SSID, title: SSID }))}
            selected={chosen?.SSID}
            onSelect={(name) => pick(list.find(({ SSID }) => SSID === name))}
          />
        )}
        {!isExpand && needsPassword && (
          <FieldGroup>
            <PasswordField
              placeholder="请输入 Wi-Fi 密码"
              maxLength={32}
              value={wifiPwd}
              onChange={changePassword}
            />
          </FieldGroup>
        )}
      </>
    );
  }

  private renderButtons() {
    const { chosen, isExpand, isShowKeyboard, submit } = this.store;
    // On Android, the open keyboard leaves no space for the buttons next to the password field.
    if (!chosen || isExpand || (isAndroid() && isShowKeyboard)) {
      return null;
    }
    return (
      <>
        <Button kind="quiet" title="添加其他网络" onPress={() => this.push('inputOtherWifiPage')} />
        <Button title="下一步" onPress={submit} />
      </>
    );
  }
}
