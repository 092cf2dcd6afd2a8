import { createTempPwd, nextRandomB } from '../tempPwd/createTempPwd';
import { d1Secret } from '../tempPwd/d1Secret';
import { generateTempPwd, type Validity } from '../tempPwd/generator';

/** `lockPwd` is the lock's password for remote unlocking. */
export const generateOTPPwd = (lockSn: string, lockPwd: string, validity: Validity) =>
  createTempPwd({ lockSn, validity }, async () => {
    const randomB = await nextRandomB(lockSn);
    const seed = await d1Secret(lockSn);
    return generateTempPwd({ seed, lockPwd, isD1: true }, randomB, validity);
  });
