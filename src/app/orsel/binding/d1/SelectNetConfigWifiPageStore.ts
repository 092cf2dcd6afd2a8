import type { WifiNetworkRow } from '@orsel/cloud/api/responses/d1';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loadable } from '@orsel/framework/Loadable';
import { validateWifiName, validateWifiPassword } from '@orsel/framework/widgets/wifiValidation';
import { strings } from '@orsel/i18n/strings';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { addKeyboardListener } from '@platform/keyboard';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
import { continueSetup } from './continueSetup';

const OPEN = 0;

export class SelectNetConfigWifiPageStore extends BasePageStore {
  readonly name = 'SelectNetConfigWifiPageStore';
  /** What the lock hears around it. */
  readonly networks: Loadable<readonly WifiNetworkRow[]> = new Loadable<readonly WifiNetworkRow[]>(
    this,
    async () => {
      const outcome = await lockSetup().getWifiListByLock();
      const { value } = this.networks;
      // It may hear nothing for a moment.
      return value && outcome.data?.length === 0 ? { data: value } : outcome;
    },
  );
  @observable accessor wifiPwd = '';
  @observable accessor isExpand = false;
  @observable accessor isShowKeyboard = false;
  @observableRef private accessor picked: WifiNetworkRow | undefined;

  override componentDidMount(): void {
    this.preventScreenCapture();
    this.networks.load();
    this.untilUnmount(
      addKeyboardListener((isShown) =>
        runInAction(() => {
          this.isShowKeyboard = isShown;
        }),
      ),
    );
  }

  /** The first one of each new list, until the user picks another. */
  get chosen(): WifiNetworkRow | undefined {
    const { value = [] } = this.networks;
    return value.find((network) => network === this.picked) ?? value[0];
  }

  get needsPassword(): boolean {
    return this.chosen !== undefined && this.chosen.authMode !== OPEN;
  }

  @actionBound async refresh(): Promise<void> {
    const { networks } = this;
    await this.showLoadingWhile(networks.load(), { delay: 0, message: '正在刷新，请稍候' });
    // Where a list stands already, the screen shows no failure.
    if (networks.state === 'failed' && networks.value?.length && !this.hasUserLeft) {
      this.pageView.showHUDMessage(networks.errorMessage ?? strings('errorMessage.optError'));
    }
  }

  @actionBound toggle(): void {
    this.isExpand = !this.isExpand;
  }

  @actionBound pick(network: WifiNetworkRow | undefined): void {
    this.picked = network;
    this.isExpand = false;
  }

  @actionBound changePassword(password: string): void {
    this.wifiPwd = password;
  }

  @actionBound submit(): void {
    const { chosen, needsPassword, wifiPwd, pageView } = this;
    if (!chosen) {
      return;
    }
    const error =
      (needsPassword ? validateWifiPassword(wifiPwd) : undefined) ?? validateWifiName(chosen.SSID);
    if (error) {
      pageView.showHUDMessage(error);
    } else {
      // What was typed for another network is not for this one.
      continueSetup({ ...chosen, pwd: needsPassword ? wifiPwd : '' }, pageView);
    }
  }
}
