/** A temporary password created on this phone. */
export class TempPwdModel {
  /** Set when it is saved. */
  id?: string | null;
  userId?: string | null;
  lockSn?: string | null;
  /** In the history its middle is masked. */
  tempPwd?: string | null;
  randomB?: number | null;
  // With these three the password can be derived again.
  counter?: string | null;
  duration?: number | null;
  extend?: string | null;
  effectiveTime?: Date | null;
  createTime?: Date | null;
  /** The label of the chosen validity. */
  timeLimit?: string | null;
  tempPwdType?: number | null;
  inputPwd?: boolean | null;
}
