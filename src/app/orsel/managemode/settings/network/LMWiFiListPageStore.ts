import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { given } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { askSecret } from '@orsel/framework/widgets/promptForWifiPassword';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { actionBound, reaction, runInAction } from 'mobx';
import { untilCurrent } from '../../coalesceCalls';
import { NetworkState } from '../../home/NetworkState';
import { endOf } from '../../resultFormatter';
import { tell } from '../../showInfoPopup';
import { lockSwitch } from '../lockSetting';
import { askNetwork } from './checkLockNetwork';
import { isSecured } from './isSecured';
import { FoundNetworks } from './NetworkScan';
import { joining } from './networkJoin';

const { BLE_NOT_FOUND_WIFI: NOT_FOUND, BLE_CONNECT_WIFI_FAIL: REFUSED } = BleErrorCode;
/** The lock has joined the network, or is about to. */
const JOINED: readonly number[] = [0, 1];
const isJoined = (code: number) => JOINED.includes(code);

/** The Wi-Fi network of a lock, which finds and joins it by itself: the phone only asks for it. */
export class LMWiFiListPageStore extends ManagedLockStore {
  readonly name = 'LMWiFiListPageStore';
  readonly found = new FoundNetworks(this);
  private readonly checkConnection = untilCurrent(askNetwork);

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

  /** The lock has reached its network. */
  get isConnected(): boolean {
    return managedLock().networkState === NetworkState.CONNECTED;
  }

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
        (isOn) => (isOn ? this.look() : this.found.forget()),
        { fireImmediately: true },
      ),
    );
  }

  /** Nobody waits for the lock to reach its network. */
  @actionBound async look(): Promise<void> {
    await this.found.look();
    this.checkConnection();
  }

  /** A password that is known or was typed before stands there already. */
  @actionBound async choose(network: LockHotspot): Promise<void> {
    const isCurrent = network.hotSpotName === this.current?.hotSpotName;
    const hotSpotPwd = isSecured(network) || isCurrent ? await this.askPassword(network) : '';
    if (hotSpotPwd !== undefined) {
      await this.connect({ ...network, hotSpotPwd });
    }
  }

  private askPassword({ hotSpotName, hotSpotPwd }: LockHotspot) {
    return askSecret(this.pageView, {
      title: hotSpotName,
      placeholder: '请输入连接密码',
      value: hotSpotPwd,
      cancelText: inChinese.cancel,
      confirmText: '连接',
    });
  }

  private async connect(network: LockHotspot): Promise<void> {
    this.found.rest();
    const told = endOf(network.hotSpotName, '连接成功', '连接失败', JOINED);
    const code = await this.answerOf(this.join(network), {
      message: joining.message,
      done: (answer) => (answer === undefined ? '手机需重新进入管理模式' : told(answer)),
    });
    if (code === undefined) {
      // It may have joined all the same.
      managedLock().sendGetLockInfoFromLock();
    }
    // It may only be about to join, or be back on the former one.
    this.checkConnection();
    if (code !== undefined && isJoined(code)) {
      runInAction(() => {
        if (this.lock) {
          this.lock.hotspot = network;
        }
      });
      tell(this.pageView, '连接指定网络成功');
    } else if (code !== undefined) {
      await this.tellFault(code, network);
    }
  }

  /** Gives the lock's result code; nothing where the phone has lost the lock for good, which the user knows. */
  protected join(hotspot: LockHotspot): Operation<number | undefined> {
    const id = ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING;
    const question = managedLock().questions.ask(
      () => managedNetwork().sendSetLockHotspot(id, { hotspot }),
      ble.BLE_P_CMD_SET_PARAM_RET,
      { parameter: id, patience: joining.patience },
    );
    return given(question, ({ retCode }) => retCode);
  }

  private async tellFault(code: number, network: LockHotspot): Promise<void> {
    if (code === NOT_FOUND) {
      tell(this.pageView, '找不到指定网络');
    } else if (code === REFUSED && isSecured(network)) {
      const isWanted = await askWhether(this.pageView, {
        headerTitle: '连接指定网络失败',
        content: '请检查网络密码是否正确',
        canBtnTxt: inChinese.cancel,
        confirmBtnTxt: '重新输入',
      });
      if (isWanted) {
        await this.choose(network);
      }
    } else if (code === REFUSED) {
      tell(this.pageView, '连接指定网络失败');
    } else {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }
}
