import { createTempPwd, nextRandomB } from '../temppwd/createTempPwd';
import { fetchD1PasswordSeed } from '../temppwd/fetchD1PasswordSeed';
import { generateTempPwd, type Validity } from '../temppwd/generator';

export const generateD1OTPPwd = (lockSn: string, lockPwd: string, validity: Validity) =>
  createTempPwd({ lockSn, validity }, async () => {
    const randomB = await nextRandomB(lockSn);
    const seed = await fetchD1PasswordSeed(lockSn);
    return generateTempPwd({ seed, lockPwd, isD1: true }, randomB, validity);
  });
