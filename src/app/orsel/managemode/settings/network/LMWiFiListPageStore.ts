import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { promptForWifiPassword } from '@orsel/framework/widgets/promptForWifiPassword';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { actionBound, reaction, runInAction } from 'mobx';
import { coalesceCalls } from '../../coalesceCalls';
import { NetworkState } from '../../home/NetworkState';
import { resultFormatter } from '../../resultFormatter';
import { showInfoPopup } from '../../showInfoPopup';
import { lockSwitch } from '../lockSetting';
import { checkLockNetwork } from './checkLockNetwork';
import { isSecured } from './isSecured';
import { NetworkScan } from './NetworkScan';
import { networkJoin } from './networkJoin';

const { BLE_NOT_FOUND_WIFI: NOT_FOUND, BLE_CONNECT_WIFI_FAIL: REFUSED } = BleErrorCode;
/** Result codes after which the network counts as joined: 0 connected, 1 still connecting. */
const SUCCESS_CODES: readonly number[] = [0, 1];
const isSuccess = (code: number) => SUCCESS_CODES.includes(code);

/**
 * Lets the user choose the lock's Wi-Fi network. The lock itself scans for networks and joins them. A
 * `LockHotspot` is such a network, not the lock's own hotspot.
 */
export class LMWiFiListPageStore extends ManagedLockStore {
  readonly name = 'LMWiFiListPageStore';
  readonly networkScan = new NetworkScan(this);
  private readonly checkConnection = coalesceCalls(checkLockNetwork);

  readonly wifi = lockSwitch(
    this,
    ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED,
    'wifiEnable',
    (code) => {
      const hasJoinFailed = code === NOT_FOUND || code === REFUSED;
      if (hasJoinFailed && this.currentNetwork) {
        this.showJoinError(code, this.currentNetwork);
      }
      // Wi-Fi is on even if the lock can't join its network.
      return isSuccess(code) || hasJoinFailed;
    },
  );

  get isConnected(): boolean {
    return managedLock().networkState === NetworkState.CONNECTED;
  }

  /** The configured network, which may be out of range. */
  get currentNetwork(): LockHotspot | undefined {
    const { hotspot } = this.lock ?? {};
    const scanned = this.networkScan.networks?.find(
      (network) => network.hotSpotName === hotspot?.hotSpotName,
    );
    return hotspot?.hotSpotName ? { ...hotspot, ...scanned } : undefined;
  }

  override componentDidMount(): void {
    this.startScanning();
  }

  protected startScanning(): void {
    this.addCleanup(
      reaction(
        () => this.lock?.wifiEnable,
        (isOn) => (isOn ? this.scan() : this.networkScan.clear()),
        { fireImmediately: true },
      ),
    );
  }

  /** Doesn't wait for the connection check, because the lock may need a minute to connect. */
  @actionBound async scan(): Promise<void> {
    await this.networkScan.start();
    this.checkConnection();
  }

  /** Always asks for the password of the current network: even an open one may have a password by now. */
  @actionBound async choose(network: LockHotspot): Promise<void> {
    const isCurrent = network.hotSpotName === this.currentNetwork?.hotSpotName;
    const hotSpotPwd = isSecured(network) || isCurrent ? await this.promptForPassword(network) : '';
    if (hotSpotPwd !== undefined) {
      await this.joinAndShowResult({ ...network, hotSpotPwd });
    }
  }

  private promptForPassword({ hotSpotName, hotSpotPwd }: LockHotspot) {
    return promptForWifiPassword(this.pageView, {
      title: hotSpotName,
      placeholder: '请输入连接密码',
      value: hotSpotPwd,
      cancelText: inChinese.cancel,
      confirmText: '连接',
    });
  }

  private async joinAndShowResult(network: LockHotspot): Promise<void> {
    this.networkScan.stop();
    const formatResult = resultFormatter(
      network.hotSpotName,
      '连接成功',
      '连接失败',
      SUCCESS_CODES,
    );
    const code = await this.waitForAnswer(this.join(network), {
      message: networkJoin.message,
      messageIfUserLeft: (answer) =>
        answer === undefined ? '手机需重新进入管理模式' : formatResult(answer),
    });
    if (code === undefined) {
      // The lock may have joined the network, although its answer is missing.
      managedLock().sendGetLockInfoFromLock();
    }
    // The lock may still be connecting, or back on its previous network.
    this.checkConnection();
    if (code !== undefined && isSuccess(code)) {
      runInAction(() => {
        if (this.lock) {
          this.lock.hotspot = network;
        }
      });
      showInfoPopup(this.pageView, '连接指定网络成功');
    } else if (code !== undefined) {
      await this.showJoinError(code, network);
    }
  }

  /**
   * Resolves to the lock's result code. In the subclass for locks that are managed over their own hotspot,
   * resolves to undefined if the phone couldn't reconnect. The user has then already seen an error.
   */
  protected join(network: LockHotspot): Operation<number | undefined> {
    const id = ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING;
    const request = managedLock().requests.sendAndWait(
      () => managedNetwork().sendSetLockHotspot(id, { hotspot: network }),
      ble.BLE_P_CMD_SET_PARAM_RET,
      { parameter: id, timeoutMs: networkJoin.timeoutMs },
    );
    return mapOutcome(request, ({ retCode }) => retCode);
  }

  private async showJoinError(code: number, network: LockHotspot): Promise<void> {
    if (code === NOT_FOUND) {
      showInfoPopup(this.pageView, '找不到指定网络');
    } else if (code === REFUSED && isSecured(network)) {
      const isConfirmed = await confirm(this.pageView, {
        headerTitle: '连接指定网络失败',
        content: '请检查网络密码是否正确',
        canBtnTxt: inChinese.cancel,
        confirmBtnTxt: '重新输入',
      });
      if (isConfirmed) {
        await this.choose(network);
      }
    } else if (code === REFUSED) {
      showInfoPopup(this.pageView, '连接指定网络失败');
    } else {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }
}
