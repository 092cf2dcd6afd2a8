import { identity } from '@orsel/foundation/constants/identity';
import { locks } from '@orsel/foundation/constants/locks';
import { records } from '@orsel/foundation/constants/records';
import { timesub } from '@orsel/foundation/utils/DateTimeUtils';
import type { HomeDetail } from '@orsel/lockfamilies/tolvin/olderLockDetail';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';

// Texts of the older home tab, which are always in Chinese.

const {
  LOCK_INFO_SHOW_TYPE_NORMAL: NORMAL,
  LOCK_INFO_SHOW_TYPE_NOT_CONNECT: NOT_CONNECTED,
  LOCK_INFO_SHOW_TYPE_PHONE_FORBIDDEN: PHONE_FORBIDDEN,
  LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN: USER_FORBIDDEN,
  LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH: PHONE_UNKNOWN,
} = locks;

export const lockDisplayName = (lock: HomeLock | undefined): string =>
  lock ? (lock.name ?? '') : `${identity.APP_DEVELOPER.BRAND_NAME}门锁`;

/** Subtitle in the list of locks. */
export function lockSummary({ showType, latest, online }: HomeLock): string {
  switch (showType) {
    case NORMAL:
      return latest ? `${timesub(latest)} 开锁` : '暂无消息';
    case PHONE_FORBIDDEN:
      return '当前手机已被此门锁禁用';
    case USER_FORBIDDEN:
      return '当前用户已被此门锁暂停使用';
    case PHONE_UNKNOWN:
      return online ? '当前手机未在此门锁上授权' : '门锁暂未联网';
    default:
      return '暂无消息';
  }
}

export function lockUnavailableReason({ showType, online, mobiles }: HomeLock): string | undefined {
  switch (showType) {
    case NOT_CONNECTED:
      return '门锁暂未联网';
    case PHONE_FORBIDDEN:
      return '当前手机已被此门锁禁用';
    case USER_FORBIDDEN:
      return '当前用户已被此门锁禁用';
    case PHONE_UNKNOWN:
      if (online) {
        return `无法显示此门锁信息，可能原因如下：\n1. 门锁尚未上报授权数据，请检查门锁联网是否正常\n2. 当前手机设备并未在此门锁上授权${recentPhonesText(mobiles)}`;
      }
      return online === false ? '门锁暂未联网' : undefined;
    default:
      return undefined;
  }
}

/** Lists the phones that the account has recently authorised on the lock. */
function recentPhonesText(mobiles: string | null | undefined): string {
  const phones = mobiles?.split(',').filter(Boolean) ?? [];
  return phones.length > 0
    ? `，本账户最近在此门锁上授权的手机设备如下：\n ${phones.map((phone) => `\n* ${phone}`).join('')}`
    : '';
}

export function lastOpenerName({ D1Lock, lastUnlockRecord: last }: HomeDetail): string {
  if (D1Lock) {
    const isVisitor = last?.type === records.D1_UNLOCK_KEY_TYPE.TEMP_PASSWORD_UNLOCK_EVENT;
    return isVisitor ? '访客' : (last?.userName ?? '');
  }
  // `producer`: manufacturer of the phone that opened the lock.
  return last?.userName || last?.producer || '默认用户';
}

/** Rounds a battery level to the steps of the older home tab's battery icon: 0, 5, 10, 20 … 100. */
export function batteryStep(power: number | null | undefined): number {
  if (!power || !(power > 0)) {
    return 0;
  }
  return power <= 5 ? 5 : Math.min(Math.ceil((power - 5) / 10) * 10, 100);
}
