/** A lock in the cached lock list, which is shown until the cloud responds. */
export class LockInfoModel {
  constructor(
    /** Position in the list. */
    public id?: number | null,
    public name?: string | null,
    public lockSn?: string | null,
    public status?: number | null,
    /** Battery level in percent, unless `powerUnknow` is true. */
    public power?: number | null,
    public powerUnknow?: boolean | null,
    public online?: boolean | null,
    /** Not used. `power` has the battery level. */
    public battery?: number | null,
    /** One of `LOCK_INFO_SHOW_TYPE_…`. */
    public showType?: number | null,
    /** Names of phones that the account has recently authorized on the lock, separated by commas. */
    public mobiles?: string | null,
    public lastUpdateTime?: number | null,
    /** Where the phone's key for the lock is stored: one of `USE_LOCAL_KEY_TYPE`. */
    public connectType?: number | null,
    public D1Lock?: boolean | null,
    /** True if the signed-in user administers the lock. */
    public master?: boolean | null,
    public deviceModel?: string | null,
  ) {}
}
