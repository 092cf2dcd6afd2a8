import { createTempPwd, nextRandomB } from '../temppwd/createTempPwd';
import { fetchD1PasswordSeed } from '../temppwd/fetchD1PasswordSeed';
import { generateTempPwd, type Validity } from '../temppwd/generator';

/**
 * Generates a password and adds it to the lock's history. `lockPwd`: the lock's password for remote
 * unlocking.
 */
export const generateD1OTPPwd = (lockSn: string, lockPwd: string, validity: Validity) =>
  createTempPwd({ lockSn, validity }, async () => {
    // Counts from 0 to 9, so that successive passwords with the same validity differ.
    const randomB = await nextRandomB(lockSn);
    const seed = await fetchD1PasswordSeed(lockSn);
    return generateTempPwd({ seed, lockPwd, isD1: true }, randomB, validity);
  });
