import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';

/** A use of a lock key, the action `ACTION_KEY`. Texts are empty where no lock is known. */
export interface KeyUse {
  /** `USE_LOCAL_KEY_TYPE`: where the key lives. */
  readonly keyType?: number | '';
  readonly sn?: string;
  /** An `ACTION_KEY_FEATURE_…` of CONSTANT.USER_ACTION. */
  readonly feature?: number;
}

/** Something that the user has done, as it is kept until it is reported. */
export class UserActionModel {
  readonly timestamp = Date.now();
  readonly data: string;
  readonly status = CONSTANT.USER_ACTION.ACTION_STATUS.INIT;

  constructor(
    /** An `ACTION_ID` of CONSTANT.USER_ACTION. */
    readonly actionType: string,
    details: KeyUse,
  ) {
    this.data = JSON.stringify(details);
  }
}
