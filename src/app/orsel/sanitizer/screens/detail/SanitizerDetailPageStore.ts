import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { goBackWhenDeviceRemoved } from '@orsel/framework/devices/goBackWhenDeviceRemoved';
import {
  ManagedSanitizerStore,
  type SanitizerMessageHandlers,
} from '@orsel/framework/manage/ManagedSanitizerStore';
import { Poll } from '@orsel/framework/Poll';
import { whenReconnected } from '@orsel/framework/whenReconnected';
import { strings } from '@orsel/i18n/strings';
import { actionBound, computed, observable, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { AccessoryMonitor } from './AccessoryMonitor';
import { Connection } from './connection/Connection';
import { createSwitches } from './createSwitches';
import { SanitizerMaintenance } from './SanitizerMaintenance';

const USERS_RETRY_INTERVAL_MS = 5000;
/** The regular refresh detects lost access even without a push message. */
const USERS_REFRESH_INTERVAL_MS = 60_000;

export class SanitizerDetailPageStore extends ManagedSanitizerStore {
  readonly name = 'SanitizerDetailPageStore';
  /** The last status from the sanitizer. */
  @observableRef accessor deviceStatus: SystemInfo | undefined;
  @observableRef accessor userListArray: readonly DeviceUser[] | undefined;
  @observable accessor isRefreshing = false;
  /** The firmware version for the layout. Stays after a disconnect, unlike the version in `deviceInfo`. */
  @observable private accessor version: string | undefined;
  /** Initially the time of opening, so that a double tap on the home screen doesn't press a tile here. */
  lastPressAt = performance.now();

  readonly connection: Connection;
  readonly maintenance: SanitizerMaintenance;
  readonly switches = createSwitches(this);
  private readonly accessoryMonitor: AccessoryMonitor;
  private readonly usersPoll = new Poll(this, {
    fetch: () => sanitizers().getUserList(this.deviceInfo.sn, this.deviceInfo.deviceModel),
    onSuccess: ({ data }) => {
      this.userListArray = data ?? [];
    },
    onFailure: ({ code }) => {
      if (code === errorCodes.ERROR_HTTP_USER_NOT_AUTH) {
        this.usersPoll.stop();
        this.onAccessLost();
      }
    },
    intervalMs: USERS_RETRY_INTERVAL_MS,
    shouldStopOnSuccess: true,
    shouldRunWhenCovered: true,
  });

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: ({ retCode, systemInfo }) => {
      if (retCode === 0 && this.connection.acceptStatus(systemInfo)) {
        this.onStatus(systemInfo);
      }
    },
    [ble.CMD_GET_SYSTEM_VERSION_ACK]: (answer) => {
      this.maintenance.onVersions(answer);
      this.version = this.deviceInfo.deviceVersions ?? this.version;
    },
    [ble.CMD_SYNC_TIME_STAMP_TO_DEVICE_ACK]: () => this.maintenance.onClockSet(),
    [ble.CMD_GET_SYSTEM_RECORD_ACK]: (record) => this.maintenance.onUsageCounters(record),
    // Not handled in `togglePower`, which gets no answer if the user has stopped waiting.
    [ble.CMD_SET_SYSTEM_SHUT_DOWN_ACK]: ({ retCode }) =>
      retCode === 0 && this.connection.disconnectBle(),
  };

  constructor(
    readonly deviceInfo: CardDeviceInfoModel,
    readonly deviceProfile: DeviceProfile,
  ) {
    super();
    this.connection = new Connection(this, deviceInfo, deviceProfile);
    this.maintenance = new SanitizerMaintenance(deviceInfo);
    this.accessoryMonitor = new AccessoryMonitor(this, deviceInfo, this.connection);
  }

  /** Undefined without a connection, because the last status may be outdated. */
  get liveStatus(): SystemInfo | undefined {
    return this.connection.isLive ? this.deviceStatus : undefined;
  }

  /**
   * The last status, with the pending changes of the user. `l5TableScreenState` isn't replaced, because its
   * tile waits for the answer.
   */
  @computed get shownStatus(): Partial<SystemInfo> {
    const { mode, screenState, workIndictingLampStatus, doNotDisturbState } = this.switches;
    return {
      ...this.deviceStatus,
      mode: mode.value,
      screenState: screenState.value,
      workIndictingLampStatus: workIndictingLampStatus.value,
      doNotDisturbState: doNotDisturbState.value,
    };
  }

  @computed get containers(): Container[] {
    const { deviceInfo, version } = this;
    const profile = deviceInfo.getDeviceDetailProfile(this.currentAccessory);
    return deviceInfo.disposeSanitizerContainers(profile, version, this.hazeRemoval);
  }

  // Separate computed values, because most status changes don't affect the layout.

  @computed private get currentAccessory(): number {
    return this.deviceStatus?.accessory ?? this.connection.cloud.accessory;
  }

  /** 1 if the sanitizer has a mode for haze removal, which is assumed until the first status. */
  @computed private get hazeRemoval(): number {
    return this.deviceStatus?.supportHazeRemoval ?? 1;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.connection.listen();
    this.accessoryMonitor.listen();
    this.addListener(EventType.EVENT_TYPE_ON_SHOW_SANITIZER_MANAGE_TIME_OUT_POP, () =>
      this.superOnShowManageTimeOutPop(),
    );
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_SANITIZER_USER_LIST, () =>
      this.usersPoll.start(),
    );
    goBackWhenDeviceRemoved(this, this.deviceInfo);
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, ({ type }) => {
      if (type === notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS) {
        this.usersPoll.start();
      }
    });
    whenReconnected(this, () => this.usersPoll.start());
    this.runEvery(USERS_REFRESH_INTERVAL_MS, () => this.usersPoll.start());
    this.usersPoll.start();
    this.connection.open();
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.connection.close();
  }

  override onAppStateChanged(): void {
    if (this.appStateActive) {
      // Restarts the idle timeout, because the user is back.
      sanitizers().checkManageTimeout();
      this.accessoryMonitor.refresh();
      this.usersPoll.start();
    } else {
      this.connection.disconnectInBackground();
    }
  }

  override onReturn(): void {
    this.usersPoll.start();
  }

  @actionBound async onRefreshHandle(): Promise<void> {
    if (this.isRefreshing || sanitizers().getManagementMode() === ble.MANAGEMENT_MODE.NONE) {
      return;
    }
    this.isRefreshing = true;
    this.usersPoll.start();
    await this.connection.refresh();
    runInAction(() => {
      this.isRefreshing = false;
    });
  }

  applyStatusChanges(changes: Partial<SystemInfo>): void {
    this.deviceStatus = this.deviceStatus && { ...this.deviceStatus, ...changes };
    if ('mode' in changes) {
      // Other values change with the mode.
      this.connection.getStatus();
    }
  }

  /**
   * Closes this screen and the screens on top of it, which also deletes the sanitizer's key from memory. The
   * sanitizer itself can't reject a former user, because all phones use the same key.
   */
  private onAccessLost() {
    this.pageView.showAlert({
      headerTitle: this.deviceInfo.name,
      content: strings('lockDetailPage.deviceUnbindTitle'),
      confirmBtnTxt: strings('common.confirmTxt'),
    });
    this.pageView.goBack();
    AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
  }

  protected override leaveDevice(): void {
    this.connection.leaveAccessory();
  }

  private onStatus(status: SystemInfo) {
    const { deviceInfo, connection, maintenance } = this;
    this.deviceStatus = status;
    deviceInfo.currentAccessory = status.accessory;
    deviceInfo.networkState = status.networkState;
    if (connection.isLive && this.appStateActive) {
      maintenance.onStatus(status);
    }
  }
}
