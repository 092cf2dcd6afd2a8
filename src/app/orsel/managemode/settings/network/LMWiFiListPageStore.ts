import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { askSecret } from '@orsel/framework/widgets/askSecret';
import { strings } from '@orsel/i18n/strings';
import { NetController } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { observable, reaction, runInAction } from 'mobx';
import { lockSwitch } from '../lockSetting';
import { FoundNetworks } from './FoundNetworks';
import { isSecured } from './isSecured';
import { joining } from './joining';

const { BLE_NOT_FOUND_WIFI: NOT_FOUND, BLE_CONNECT_WIFI_FAIL: REFUSED } = BleErrorCode;
/** The lock has joined the network, or is about to. */
const isJoined = (code: number) => code === 0 || code === 1;

/** The Wi-Fi network of a lock, which finds and joins it by itself: the phone only asks for it. */
export class LMWiFiListPageStore extends ManagedLockStore {
  readonly name = 'LMWiFiListPageStore';
  readonly found = new FoundNetworks(this);
  /** The lock has reached its network. */
  @observable accessor isConnected = false;

  readonly wifi = lockSwitch(
    this,
    ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED,
    'wifiEnable',
    (code) => {
      const isOutside = code === NOT_FOUND || code === REFUSED;
      if (isOutside && this.current) {
        this.tellFault(code, this.current);
      }
      // It is on also where the lock doesn't get into its network.
      return isJoined(code) || isOutside;
    },
  );

  /** The network that the lock is to use. It may be out of reach. */
  get current(): LockHotspot | undefined {
    const { hotspot } = this.lock ?? {};
    const seen = this.found.list?.find((one) => one.hotSpotName === hotspot?.hotSpotName);
    return hotspot?.hotSpotName ? { ...hotspot, ...seen } : undefined;
  }

  override componentDidMount(): void {
    this.begin();
  }

  protected begin(): void {
    this.untilUnmount(
      reaction(
        () => this.lock?.wifiEnable,
        (isOn) => (isOn ? this.look() : this.found.rest()),
        {
          fireImmediately: true,
        },
      ),
    );
  }

  readonly look = async (): Promise<void> => {
    await this.found.look();
    await this.checkConnection();
  };

  /** A password that is known or was typed before stands there already. */
  readonly choose = async (network: LockHotspot): Promise<void> => {
    const isCurrent = network.hotSpotName === this.current?.hotSpotName;
    const hotSpotPwd = isSecured(network) || isCurrent ? await this.askPassword(network) : '';
    if (hotSpotPwd !== undefined) {
      await this.connect({ ...network, hotSpotPwd });
    }
  };

  private askPassword({ hotSpotName, hotSpotPwd }: LockHotspot) {
    return askSecret(this.pageView, {
      title: hotSpotName,
      placeholder: '请输入连接密码',
      value: hotSpotPwd,
      cancelText: '取消',
      confirmText: '连接',
    });
  }

  private async connect(network: LockHotspot): Promise<void> {
    this.found.rest();
    const code = await this.join(network);
    if (code === undefined) {
      return;
    }
    // It may only be about to join, or be back on the former one.
    this.checkConnection();
    if (!isJoined(code)) {
      this.tellFault(code, network);
      return;
    }
    runInAction(() => {
      if (this.lock) {
        this.lock.hotspot = network;
      }
      this.isConnected = true;
    });
    this.pageView.showWarnPopup({ content: '连接指定网络成功', confirmBtnTxt: '确定' });
  }

  /** Gives the lock's result code; nothing when it has not answered, which the user knows then. */
  protected async join(hotspot: LockHotspot): Promise<number | undefined> {
    const id = ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING;
    const answer = await this.askToChange(
      () => NetController.getInstance().sendSetLockHotspot(id, { hotspot }),
      ble.BLE_P_CMD_SET_PARAM_RET,
      ({ paramID }) => paramID === id,
      { patience: joining.patience },
    );
    return answer?.retCode;
  }

  private tellFault(code: number, network: LockHotspot) {
    if (code === NOT_FOUND) {
      this.pageView.showWarnPopup({ content: '找不到指定网络', confirmBtnTxt: '确定' });
    } else if (code === REFUSED && isSecured(network)) {
      this.pageView.showWarnPopup({
        headerTitle: '连接指定网络失败',
        content: '请检查网络密码是否正确',
        canBtnTxt: '取消',
        confirmBtnTxt: '重新输入',
        confirmBtnOnPress: () => this.choose(network),
      });
    } else if (code === REFUSED) {
      this.pageView.showWarnPopup({ content: '连接指定网络失败', confirmBtnTxt: '确定' });
    } else {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }

  /** Only a lock that has reached its network can take the time from there. */
  private async checkConnection(): Promise<void> {
    const answer = await this.ask(
      () => NetController.getInstance().sendNetworkTime(),
      ble.BLE_P_CMD_SNTP_RET,
      undefined,
      { isShown: true, isOptional: true },
    );
    if (answer) {
      runInAction(() => {
        this.isConnected = answer.retCode === 0;
      });
    }
  }
}
