import type { NoticeData } from '../session/NoticeData';

/**
 * What the events of `EventType` carry, by their values. A payload whose type belongs to a higher floor
 * is added beside that type:
 *
 *     declare module '@orsel/foundation/events/EventPayloads' {
 *       interface EventPayloads {
 *         onReceiveF8DeviceMessage: LockMessage;
 *       }
 *     }
 */
export interface EventPayloads {
  onGlobalPress: undefined;
  onNetworkChanged: boolean;
  /** As the phone tells it. */
  onWifiChangeState: number;
  /** "on" or "off". */
  onBleChangeState: string;

  // The account
  onUpdateAccountInfo: undefined;
  onNoticeHandle: NoticeData;
  onNewMessageChange: boolean;
  onClickTabMessage: undefined;

  // Its devices
  onRefreshHomePage: undefined;
  onDeleteDevice: undefined;
  /** The serial of one that has left the account: its own screens close. */
  onDeviceGone: string;
  /** The serial of a lock that the user may not use for now: its own screens close. */
  onDeviceForbidden: string;
  onchangeDeviceName: string;
  onRefreshLockUserList: undefined;
  /** The id of one whom the cloud has taken off a D1 lock or a sanitizer. */
  onDeviceUserGone: string | number;
  onUpdateLockUserInfoSuccess: undefined;
  onThemeChangedSuccess: undefined;
  onBindSuccessGoBack: undefined;
  /** The orders for their services: one is being paid, or something has come of that. */
  onOrdersChanged: undefined;

  // The lock that is being managed
  onTcpConnectStatusChanged: number;
  OnSocketReceiveMessage: Uint8Array;
  onShowLockManageTimeOutPop: undefined;
  /** The lock's serial; empty when it doesn't say it. */
  onBondLockConnected: string;
  /** 0: the lock has taken this phone. */
  onBondLockResult: number;
  /** 0: the lock opens. */
  onBleUnlockResult: number;

  // The sanitizer that is being managed
  onBleConnectState: number;
  onMqttConnectState: number;
  onShowSanitizerManageTimeOutPop: undefined;
  onRefreshSanitizerUserList: undefined;
}

export type EventName = keyof EventPayloads;

/** An event that only says that it has happened. */
export type EventWithoutPayload = {
  [Name in EventName]: undefined extends EventPayloads[Name] ? Name : never;
}[EventName];
