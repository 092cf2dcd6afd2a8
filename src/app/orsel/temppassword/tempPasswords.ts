import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { Validity } from '@orsel/lockfamilies/temppwd/generator';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';

/**
 * Creates and reveals temporary passwords of a lock. They are generated from a password of the lock, which
 * the user must enter again to reveal them. The complete temporary passwords are never stored.
 */
interface TempPasswords {
  readonly requirements: string;
  readonly wrongPasswordTitle: string;
  readonly wrongPasswordText: string;
  /** `validity.index` selects the validity period, such as two hours. */
  create(lockPassword: string, validity: Validity): Operation<TempPwdRow>;
  /** A wrong lock password doesn't fail, but results in a different temporary password. */
  regenerate(row: TempPwdRow, lockPassword: string): Operation<string>;
}

export const tempPasswords = (card: CardDeviceInfoModel): TempPasswords =>
  (families[card.architectureType] ?? tolvin)(card);

function tolvin(card: CardDeviceInfoModel): TempPasswords {
  const locks = tolvinLocks();
  return {
    requirements: '临时密码功能要求门锁已经设置管理密码，并且时间和时区设置正确。',
    wrongPasswordTitle: '管理员密码错误',
    wrongPasswordText: '您输入的管理密码与创建该临时密码时使用的管理密码不一致，请重新输入',
    create: (lockPassword, { start, index, oneTime }) =>
      locks.generateOTPPwd(card.lockSn, lockPassword, start, index, oneTime),
    regenerate: (row, lockPassword) => locks.openCompletePassword(row, lockPassword, card),
  };
}

const families: Readonly<
  Record<string, ((card: CardDeviceInfoModel) => TempPasswords) | undefined>
> = {
  General(card) {
    const locks = generalLocks();
    return {
      requirements: '临时密码功能要求门锁用户已经设置用户密码，并且时间和时区设置正确。',
      wrongPasswordTitle: '用户密码错误',
      wrongPasswordText: '您输入的用户密码与创建该临时密码时使用的用户密码不一致，请重新输入',
      create: (lockPassword, { start, index, oneTime }) =>
        locks.generateOTPPwd(card, lockPassword, start, index, oneTime),
      regenerate: (row, lockPassword) => locks.openCompletePassword(row, lockPassword, card),
    };
  },

  D1(card) {
    return {
      // The `regenerate` of Tolvin locks works for D1 locks too.
      ...tolvin(card),
      wrongPasswordTitle: '远程开锁密码错误',
      wrongPasswordText:
        '您输入的远程开锁密码与创建该临时密码时使用的远程开锁密码不一致，请重新输入',
      create: (lockPassword, { start, index, oneTime }) =>
        d1Locks().generateOTPPwd(card.lockSn, lockPassword, start, index, oneTime),
    };
  },
};
