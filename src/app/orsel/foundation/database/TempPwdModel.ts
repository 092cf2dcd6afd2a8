/** A temporary password created on this phone. */
export class TempPwdModel {
  /** Assigned when the row is saved. */
  id?: string | null;
  userId?: string | null;
  lockSn?: string | null;
  /** Masked: only the first and last digits are stored. */
  tempPwd?: string | null;
  /** Sequence number from 0 to 9. It distinguishes passwords that are valid at the same time. */
  randomB?: number | null;
  // These three come from the password generator. With them and `randomB`, it can generate the same password
  // again.
  counter?: string | null;
  duration?: number | null;
  extend?: string | null;
  effectiveTime?: Date | null;
  createTime?: Date | null;
  /** Label of the validity period. */
  timeLimit?: string | null;
  /** 1 = can be used once, 0 = can be used repeatedly. */
  tempPwdType?: number | null;
  /**
   * True if the password was generated from a lock password. To see all digits, the user must enter that lock
   * password again.
   */
  inputPwd?: boolean | null;
}
