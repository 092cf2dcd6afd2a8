import type { WifiNetwork } from '@orsel/cloud/api/responses/d1';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loaded } from '@orsel/framework/Loadable';
import { faultOfWifiName, faultOfWifiPassword } from '@orsel/framework/widgets/wifiValidation';
import { strings } from '@orsel/i18n/strings';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { addKeyboardListener } from '@platform/keyboard';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
import { goOnWith } from './continueSetup';

const OPEN = 0;

export class SelectNetConfigWifiPageStore extends BasePageStore {
  readonly name = 'SelectNetConfigWifiPageStore';
  /** What the lock hears around it. */
  readonly networks: Loaded<readonly WifiNetwork[]> = new Loaded<readonly WifiNetwork[]>(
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
  @observableRef private accessor picked: WifiNetwork | undefined;

  override componentDidMount(): void {
    this.forbidCapture();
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
  get chosen(): WifiNetwork | undefined {
    const { value = [] } = this.networks;
    return value.find((network) => network === this.picked) ?? value[0];
  }

  get needsPassword(): boolean {
    return this.chosen !== undefined && this.chosen.authMode !== OPEN;
  }

  @actionBound async refresh(): Promise<void> {
    const { networks } = this;
    await this.whileLoading(networks.load(), { delay: 0, message: '正在刷新，请稍候' });
    // Where a list stands already, the screen shows no failure.
    if (networks.state === 'failed' && networks.value?.length && !this.isLeft) {
      this.pageView.showHUDMessage(networks.reason ?? strings('errorMessage.optError'));
    }
  }

  @actionBound toggle(): void {
    this.isExpand = !this.isExpand;
  }

  @actionBound pick(network: WifiNetwork | undefined): void {
    this.picked = network;
    this.isExpand = false;
  }

  @actionBound changePassword(password: string): void {
    this.wifiPwd = password;
  }

  @actionBound goOn(): void {
    const { chosen, needsPassword, wifiPwd, pageView } = this;
    if (!chosen) {
      return;
    }
    const fault =
      (needsPassword ? faultOfWifiPassword(wifiPwd) : undefined) ?? faultOfWifiName(chosen.SSID);
    if (fault) {
      pageView.showHUDMessage(fault);
    } else {
      // What was typed for another network is not for this one.
      goOnWith({ ...chosen, pwd: needsPassword ? wifiPwd : '' }, pageView);
    }
  }
}
