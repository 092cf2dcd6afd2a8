import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';

/** Details of an `ACTION_KEY` action. `keyType` and `sn` are empty if the lock is unknown. */
export interface KeyUse {
  /** A `USE_LOCAL_KEY_TYPE`: where the key is stored. */
  readonly keyType?: number | '';
  readonly sn?: string;
  /** One of `CONSTANT.USER_ACTION.ACTION_KEY_FEATURE_…`. */
  readonly feature?: number;
}

/** A user action, stored until it is reported. */
export class UserActionModel {
  readonly timestamp = Date.now();
  readonly data: string;
  /** There is no other status, because the phone deletes an action once it is reported. */
  readonly status = CONSTANT.USER_ACTION.ACTION_STATUS.INIT;

  constructor(
    /** One of `CONSTANT.USER_ACTION.ACTION_ID`. */
    readonly actionType: string,
    details: KeyUse,
  ) {
    this.data = JSON.stringify(details);
  }
}
