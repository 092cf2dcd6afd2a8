import { requestLocationPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { NetController } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { tellLost } from '../../tellLost';
import { HotspotMove } from './HotspotMove';
import { joining } from './joining';
import { LMWiFiListPageStore } from './LMWiFiListPageStore';

const { CONNECT_SUCCESS } = connections.TCP_SOCKET_CONNECT_STATUS;
const net = () => NetController.getInstance();

/** For a lock that is managed on its own network, which may move when the lock joins another. */
export class WifiLockLMWiFiListPageStore extends LMWiFiListPageStore {
  private readonly move = new HotspotMove(this);
  private readonly end = () => tellLost(this);
  private onLostLink = this.end;

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, (status) => {
      if (status !== CONNECT_SUCCESS) {
        this.onLostLink();
      }
    });
  }

  protected override async begin(): Promise<void> {
    if (!(await requestLocationPermission())) {
      this.pageView.showHUDMessage('获取位置权限失败,请在设置中允许。');
      return;
    }
    super.begin();
    await this.move.learnName();
  }

  /** The lock's answer may come by another way than the question went. */
  protected override async join(hotspot: LockHotspot): Promise<number | undefined> {
    let isLost = false;
    const lost = new Promise<void>((resolve) => {
      this.onLostLink = () => {
        isLost = true;
        resolve();
      };
    });
    const id = ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING;
    const answer = await this.answerTo(
      () => net().sendSetLockHotspot(id, { hotspot }),
      EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE,
      ({ cmd, data }) =>
        cmd === ble.BLE_P_CMD_CLOSE_SOCKET_NOTI ||
        (cmd === ble.BLE_P_CMD_SET_PARAM_RET && data.paramID === id),
      { ...joining, giveUp: lost },
    );
    const code =
      answer?.cmd === ble.BLE_P_CMD_SET_PARAM_RET
        ? answer.data.retCode
        : await this.resultAfter(answer ? this.move.follow() : isLost && this.move.connectAgain());
    this.onLostLink = this.end;
    return code;
  }

  private async resultAfter(connecting: Promise<boolean> | false): Promise<number | undefined> {
    if (!(await connecting)) {
      return undefined;
    }
    const answer = await this.ask(
      () => net().sendConfigNetworkResult(),
      ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_RET,
      undefined,
      joining,
    );
    return answer?.retCode;
  }
}
