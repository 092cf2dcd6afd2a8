import type { ResultStore } from '@orsel/foundation/results/Receiver';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { Component } from 'react';
import type { BleUnlockStatus } from '../bleunlock/BleUnlockStatus';

/**
 * What a screen asks of its store; `BasePageStore` answers it. Stores know the screens' classes, and so
 * the screens' classes can't know theirs.
 */
export interface PageStore extends ResultStore {
  readonly isNetwork: boolean;
  readonly hasEnded: boolean;
  setPageView(pageView: Component): void;
  componentWillMount(): void;
  componentDidMount(): void;
  componentWillUnmount(): void;
  reLoad(): void;
  onInputPwdSuccess(password: string): void;
  onInputPwdCancel(): void;
  readonly manageTimeoutType: number;
  cancelManageTimeoutPopInterval(): void;
  cancelManageUpdateResultInterval(): void;

  // An unlock over Bluetooth
  readonly bleUnlockStatus: BleUnlockStatus;
  readonly bleUnlockTime: number;
  onStartBleUnlock(useKeyType?: number): void;
  cancelBleUnlock(): void;
  cancelBleUnlockResult(): void;

  // The checks before what a lock's feature opens
  getCurrentLockUserInfo(lockInfo: CardDeviceInfoModel, purpose: number): void;
  getShareUserList(lockInfo: CardDeviceInfoModel): void;
  requestRemoteUnlockTaskExist(lockInfo: CardDeviceInfoModel, monitor: boolean): void;
  getRemoteLookIsOpen(lockInfo: CardDeviceInfoModel): void;
  getRemoteRequestExist(lockInfo: CardDeviceInfoModel): void;
}
