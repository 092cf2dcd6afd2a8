import { createTempPwd, nextRandomB } from '../temppwd/createTempPwd';
import { d1Secret } from '../temppwd/fetchD1PasswordSeed';
import { generateTempPwd, type Validity } from '../temppwd/generator';

/** `lockPwd` is the lock's password for remote unlocking. */
export const generateOTPPwd = (lockSn: string, lockPwd: string, validity: Validity) =>
  createTempPwd({ lockSn, validity }, async () => {
    const randomB = await nextRandomB(lockSn);
    const seed = await d1Secret(lockSn);
    return generateTempPwd({ seed, lockPwd, isD1: true }, randomB, validity);
  });
