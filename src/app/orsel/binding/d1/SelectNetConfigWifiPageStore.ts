import type { WifiNetworkRow } from '@orsel/cloud/api/responses/d1';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loadable } from '@orsel/framework/Loadable';
import { validateWifiName, validateWifiPassword } from '@orsel/framework/widgets/wifiValidation';
import { strings } from '@orsel/i18n/strings';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { addKeyboardListener } from '@platform/keyboard';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
import { continueSetup } from './continueSetup';

const OPEN_NETWORK = 0;

export class SelectNetConfigWifiPageStore extends BasePageStore {
  readonly name = 'SelectNetConfigWifiPageStore';
  readonly networks: Loadable<readonly WifiNetworkRow[]> = new Loadable<readonly WifiNetworkRow[]>(
    this,
    async () => {
      const outcome = await lockSetup().getWifiListByLock();
      const { value } = this.networks;
      // A scan sometimes misses all networks, so the previous list stays.
      return value && outcome.data?.length === 0 ? { data: value } : outcome;
    },
  );
  @observable accessor wifiPwd = '';
  /** True while the list of networks is open. */
  @observable accessor isExpand = false;
  @observable accessor isShowKeyboard = false;
  @observableRef private accessor pickedByUser: WifiNetworkRow | undefined;

  override componentDidMount(): void {
    this.preventScreenCapture();
    this.networks.load();
    this.addCleanup(
      addKeyboardListener((isShown) =>
        runInAction(() => {
          this.isShowKeyboard = isShown;
        }),
      ),
    );
  }

  /** The network that the user picked, or the first one. Resets when the list is reloaded. */
  get chosen(): WifiNetworkRow | undefined {
    const { value = [] } = this.networks;
    return value.find((network) => network === this.pickedByUser) ?? value[0];
  }

  get needsPassword(): boolean {
    return this.chosen !== undefined && this.chosen.authMode !== OPEN_NETWORK;
  }

  @actionBound async refresh(): Promise<void> {
    const { networks } = this;
    await this.showLoadingWhile(networks.load(), { delay: 0, message: '正在刷新，请稍候' });
    // The screen keeps showing the previous list, so the failure needs a toast.
    if (networks.state === 'failed' && networks.value?.length && !this.hasUserLeft) {
      this.pageView.showHUDMessage(networks.errorMessage ?? strings('errorMessage.optError'));
    }
  }

  @actionBound toggleNetworkList(): void {
    this.isExpand = !this.isExpand;
  }

  @actionBound pick(network: WifiNetworkRow | undefined): void {
    this.pickedByUser = network;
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
      // `wifiPwd` may have been typed for another network.
      continueSetup({ ...chosen, pwd: needsPassword ? wifiPwd : '' }, pageView);
    }
  }
}
