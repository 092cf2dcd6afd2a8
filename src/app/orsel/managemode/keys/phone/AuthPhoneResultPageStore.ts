import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { identity } from '@orsel/foundation/constants/identity';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Loadable } from '@orsel/framework/Loadable';
import { recordPhoneKeyUse } from '@orsel/framework/lock/recordPhoneKeyUse';
import type { ParamsOf } from '@orsel/framework/routes';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { isManagedOnHotspot } from '../../isManagedOnHotspot';
import { ManagementSessionStore } from '../../ManagementSessionStore';

const { BLE_ERR_BIZ_KEY_ALREADY_EXISTS, BLE_ERR_BIZ_USER_CANCELED } = BleErrorCode;

export class AuthPhoneResultPageStore extends ManagementSessionStore {
  readonly name = 'AuthPhoneResultPageStore';
  /** Reports the new key to the cloud, which then adds the lock to the account. */
  readonly cloudReport = new Loadable<unknown>(this, () => this.reportToCloud());
  private readonly retCode: number;

  constructor({ retCode, deviceProfile }: ParamsOf<'authPhoneResult'>) {
    super(deviceProfile);
    this.retCode = retCode;
  }

  private get isPhoneKeyOnLock(): boolean {
    return this.retCode === 0 || this.retCode === BLE_ERR_BIZ_KEY_ALREADY_EXISTS;
  }

  override componentDidMount(): void {
    if (this.isPhoneKeyOnLock) {
      this.cloudReport.load();
    }
    // `recordPhoneKeyUse` may contact the cloud, which the phone can't reach on the lock's hotspot.
    if (!isManagedOnHotspot()) {
      const { lockSn } = managedLock();
      const { ACTION_KEY_FEATURE_ADD_LOCK } = identity.USER_ACTION;
      recordPhoneKeyUse(
        { connectType: locks.USE_LOCAL_KEY_TYPE.QEV, lockSn },
        ACTION_KEY_FEATURE_ADD_LOCK,
      );
    }
    if (this.retCode === BLE_ERR_BIZ_USER_CANCELED) {
      this.exitManage();
    }
  }

  /** Resolves to "waiting" if the report is sent later. */
  private reportToCloud(): Operation<unknown> {
    const { lockSn } = managedLock();
    const controller = tolvinLocks();
    return isManagedOnHotspot()
      ? controller.saveBondLockInfoApiCache(lockSn)
      : controller.submitBondLockInfo(lockSn);
  }
}
