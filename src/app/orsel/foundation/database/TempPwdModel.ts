/** A temporary password created on this phone. */
export class TempPwdModel {
  /** Assigned when the row is saved. */
  id?: string | null;
  userId?: string | null;
  lockSn?: string | null;
  /** Masked: only the first and last characters are stored. */
  tempPwd?: string | null;
  randomB?: number | null;
  // These three are needed to generate the password again.
  counter?: string | null;
  duration?: number | null;
  extend?: string | null;
  effectiveTime?: Date | null;
  createTime?: Date | null;
  /** Label of the validity period. */
  timeLimit?: string | null;
  tempPwdType?: number | null;
  inputPwd?: boolean | null;
}
