import { createHmac } from 'node:crypto';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import type { OTPGeneratorModuleContract, TempPwd } from '@platform/native/OTPGeneratorModule';
import { computePasswordDigits, counterOf, type TempPasswordTerms } from '../../keys/tempPassword';
import { nativeModule } from '../PhoneModule';

/** Parses the local time "yyyy-M-d h:mm" as if it were UTC, because locks calculate with their local time. */
function parseWallTime(text: string): number {
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0] = text.split(/\D/).map(Number);
  return Date.UTC(year, month - 1, day, hour, minute);
}

/** `secret` must contain the values that the lock uses, in the same order. */
function createTempPassword(secret: readonly unknown[], terms: TempPasswordTerms): TempPwd {
  const { randomB, counter: c, duration: d, extend: e } = terms;
  return { tempPwd: computePasswordDigits(secret, terms), randomB, c, d, e };
}

/** General locks only know the MD5 hashes of their users' passwords. */
const toPasswordHash = (password: string) => password && md5Hex(password);

export const tempPasswords = nativeModule<OTPGeneratorModuleContract>('OTPGeneratorModule', () => ({
  generateTempPwd(seed, password, randomB, step, start, base, duration, extend, isD1) {
    const counter = counterOf(parseWallTime(start), parseWallTime(base), step);
    return createTempPassword([seed, password, isD1], { randomB, counter, duration, extend });
  },
  generateTempPwdGeneral(sn, password, randomB, step, start, base, duration, extend, uid, key) {
    const counter = counterOf(parseWallTime(start), parseWallTime(base), step);
    return createTempPassword([sn, toPasswordHash(password), uid, key], {
      randomB,
      counter,
      duration,
      extend,
    });
  },
  // Generates an earlier password again.
  getCompleteTempPwd: (seed, password, counter, randomB, duration, extend, isD1) =>
    computePasswordDigits([seed, password, isD1], { randomB, counter, duration, extend }),
  getCompleteTempPwdGeneral: (sn, password, counter, randomB, duration, extend, uid, key) =>
    computePasswordDigits([sn, toPasswordHash(password), uid, key], {
      randomB,
      counter,
      duration,
      extend,
    }),

  /** HOTP (RFC 4226). */
  generateOTPForCounter(counter, secret, algorithm, digits) {
    const message = Buffer.alloc(8);
    message.writeBigUInt64BE(BigInt(Math.floor(counter)));
    const mac = createHmac(algorithm.replace(/^HMAC/, ''), secret).update(message).digest();
    // An MD5 hash is shorter than the standard expects.
    const offset = Math.min((mac.at(-1) ?? 0) & 15, mac.length - 4);
    const number = mac.readUInt32BE(offset) & 0x7fffffff;
    return String(number % 10 ** digits).padStart(digits, '0');
  },
}));
