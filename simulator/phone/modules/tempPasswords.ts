import { createHmac } from 'node:crypto';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import type { OTPGeneratorModuleContract, TempPwd } from '@platform/native/OTPGeneratorModule';
import { counterOf, type TempPasswordTerms, tempPassword } from '../../keys/tempPassword';
import { nativeModule } from '../PhoneModule';

/** "yyyy-M-d h:mm", as a clock in UTC would show it. */
function wallTime(text: string): number {
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0] = text.split(/\D/).map(Number);
  return Date.UTC(year, month - 1, day, hour, minute);
}

function newPassword(secret: readonly unknown[], terms: TempPasswordTerms): TempPwd {
  const { randomB, counter: c, duration: d, extend: e } = terms;
  return { tempPwd: tempPassword(secret, terms), randomB, c, d, e };
}

/** General locks know their users' passwords by these digests alone. */
const known = (password: string) => password && md5Hex(password);

export const tempPasswords = nativeModule<OTPGeneratorModuleContract>('OTPGeneratorModule', () => ({
  generateTempPwd(seed, password, randomB, step, start, base, duration, extend, isD1) {
    const counter = counterOf(wallTime(start), wallTime(base), step);
    return newPassword([seed, password, isD1], { randomB, counter, duration, extend });
  },
  generateTempPwdGeneral(sn, password, randomB, step, start, base, duration, extend, uid, key) {
    const counter = counterOf(wallTime(start), wallTime(base), step);
    return newPassword([sn, known(password), uid, key], { randomB, counter, duration, extend });
  },
  getCompleteTempPwd: (seed, password, counter, randomB, duration, extend, isD1) =>
    tempPassword([seed, password, isD1], { randomB, counter, duration, extend }),
  getCompleteTempPwdGeneral: (sn, password, counter, randomB, duration, extend, uid, key) =>
    tempPassword([sn, known(password), uid, key], { randomB, counter, duration, extend }),

  /** By RFC 4226. */
  generateOTPForCounter(counter, secret, algorithm, digits) {
    const message = Buffer.alloc(8);
    message.writeBigUInt64BE(BigInt(Math.floor(counter)));
    const mac = createHmac(algorithm.replace(/^HMAC/, ''), secret).update(message).digest();
    // MD5 is shorter than the standard expects.
    const place = Math.min((mac.at(-1) ?? 0) & 15, mac.length - 4);
    const number = mac.readUInt32BE(place) & 0x7fffffff;
    return String(number % 10 ** digits).padStart(digits, '0');
  },
}));
