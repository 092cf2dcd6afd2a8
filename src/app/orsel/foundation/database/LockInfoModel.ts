/** A lock as the lock list shows it before the cloud has answered. */
export class LockInfoModel {
  constructor(
    /** The lock's place in the list. */
    public id?: number | null,
    public name?: string | null,
    public lockSn?: string | null,
    public status?: number | null,
    public power?: number | null,
    public powerUnknow?: boolean | null,
    public online?: boolean | null,
    public battery?: number | null,
    /** A `LOCK_INFO_SHOW_TYPE_…` of CONSTANT. */
    public showType?: number | null,
    public mobiles?: string | null,
    public lastUpdateTime?: number | null,
    /** A `USE_LOCAL_KEY_TYPE` of CONSTANT. */
    public connectType?: number | null,
    public D1Lock?: boolean | null,
    public master?: boolean | null,
    public deviceModel?: string | null,
  ) {}
}
