import type { NoticeData } from '../session/NoticeData';

/**
 * Payload types of the events. The names are the values of `EventType`. If this file can't import a type
 * because it belongs to a higher layer, the payload is declared next to that type:
 *
 *     declare module '@orsel/foundation/events/EventPayloads' {
 *       interface EventPayloads {
 *         onReceiveF8DeviceMessage: LockMessage;
 *       }
 *     }
 */
export interface EventPayloads {
  /** The user has touched the app, no matter where. */
  onGlobalPress: undefined;
  /** Always true: a cloud has responded, so the phone is online. */
  onNetworkChanged: boolean;
  /** State of the phone's Wi-Fi. */
  onWifiChangeState: number;
  /** "on" or "off". */
  onBleChangeState: string;

  // Account
  onUpdateAccountInfo: undefined;
  /** The notification that the user has tapped. */
  onNoticeHandle: NoticeData;
  /** True if there are unread messages. */
  onNewMessageChange: boolean;
  /** Never emitted. Refreshes the older message screen. */
  onClickTabMessage: undefined;

  // Devices
  /** The device list must be refreshed. */
  onRefreshHomePage: undefined;
  /** The user has removed a device, so the device list must be refreshed. */
  onDeleteDevice: undefined;
  /** Serial number of a device that was removed from the account. Its screens close. */
  onDeviceGone: string;
  /** Serial number of a lock to which the user's access was suspended. Its screens close. */
  onDeviceForbidden: string;
  /** New name of the lock whose screen is open. */
  onchangeDeviceName: string;
  onRefreshLockUserList: undefined;
  /** ID of a user who was removed from a D1 lock or a sanitizer. */
  onDeviceUserGone: string | number;
  // Despite their names, these two are also emitted after a failure, because the change may have taken effect.
  onUpdateLockUserInfoSuccess: undefined;
  onThemeChangedSuccess: undefined;
  /** A sanitizer was added. The screens for adding it close. */
  onBindSuccessGoBack: undefined;
  onOrdersChanged: undefined;

  // Lock in management mode
  /** A `TCP_SOCKET_CONNECT_STATUS`. */
  onTcpConnectStatusChanged: number;
  OnSocketReceiveMessage: Uint8Array;
  /** The user is idle. A popup asks whether to continue in management mode. */
  onShowLockManageTimeOutPop: undefined;
  /** A lock has connected to add the phone. Its serial number, or empty if the lock doesn't send it. */
  onBondLockConnected: string;
  /** 0: the phone was added to the lock. */
  onBondLockResult: number;
  /** 0: the lock is opening. */
  onBleUnlockResult: number;

  // Connected sanitizer
  /** 0: connected. */
  onBleConnectState: number;
  /** An `MQTT_CONNECT_STATE`. */
  onMqttConnectState: number;
  /** The user is idle. A popup asks whether to stay connected to the sanitizer. */
  onShowSanitizerManageTimeOutPop: undefined;
  onRefreshSanitizerUserList: undefined;
}

export type EventName = keyof EventPayloads;

export type EventWithoutPayload = {
  [Name in EventName]: undefined extends EventPayloads[Name] ? Name : never;
}[EventName];
