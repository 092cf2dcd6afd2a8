import { records } from '@orsel/foundation/constants/records';
import type { TitledIcon } from './TitledIcon';
import { TEMP_PASSWORD_USER } from './unlockRecords';

const event = records.P1_UNLOCK_KEY_TYPE;

interface LogEntry {
  /** One of P1_UNLOCK_KEY_TYPE. */
  readonly unlockEventID: number;
  readonly userId: number;
  readonly keyId: string;
}

const unknownEntry: TitledIcon = { title: '开锁', icon: 'dialpad' };
const tempPassword: TitledIcon = { title: '临时密码开锁', icon: 'timerLockOpenOutline' };
const wearable = { name: '穿戴设备', icon: 'watchVariant' } as const;
const icCard = { name: '标准 IC 卡', icon: 'smartCardOutline' } as const;

const titles: Readonly<Record<number, TitledIcon | undefined>> = {
  [event.FINGER_UNLOCK_EVENT]: { title: '指纹开锁', icon: 'fingerprint' },
  [event.PASSWORD_UNLOCK_EVENT]: { title: '密码开锁', icon: 'dialpad' },
  [event.CPU_CARD_UNLOCK_EVENT]: { title: '国密 V 卡开锁', icon: 'cardAccountDetailsOutline' },
  [event.WALLET_UNLOCK_EVENT]: { title: '华为钱包门钥匙开锁', icon: 'walletOutline' },
  [event.REMOTE_UNLOCK_EVENT]: { title: '手机远程开锁', icon: 'cellphoneWireless' },
  [event.PHONE_UNLOCK_EVENT]: { title: '手机开锁', icon: 'cellphone' },
  [event.TEMP_CODE_UNLOCK_EVENT]: tempPassword,
  [event.EVENT_USER_ADD]: { title: '添加用户', icon: 'accountOutline' },
  [event.EVENT_USER_DELETE]: { title: '删除用户', icon: 'accountOutline' },
  [event.EVENT_USER_ENABLE]: { title: '启用用户', icon: 'accountOutline' },
  [event.EVENT_USER_DISABLE]: { title: '禁用用户', icon: 'accountOutline' },
  [event.EVENT_FPM_ADD]: { title: '添加指纹', icon: 'fingerprint' },
  [event.EVENT_FPM_DELETE]: { title: '删除指纹', icon: 'fingerprint' },
  [event.EVENT_PASSWORD_ADD]: { title: '添加密码', icon: 'dialpad' },
  [event.EVENT_PASSWORD_DELETE]: { title: '删除密码', icon: 'dialpad' },
  [event.EVENT_PASSWORD_MODIFY]: { title: '修改密码', icon: 'dialpad' },
  [event.EVENT_PHONE_ADD]: { title: '添加手机', icon: 'cellphone' },
  [event.EVENT_PHONE_DELETE]: { title: '删除手机', icon: 'cellphone' },
  [event.EVENT_PHONE_ENABLE]: { title: '启用手机', icon: 'cellphone' },
  [event.EVENT_PHONE_DISABLE]: { title: '禁用手机', icon: 'cellphone' },
};

const cardEvents: Readonly<Record<number, string | undefined>> = {
  [event.EVENT_CARD_ADD]: '添加',
  [event.EVENT_CARD_DELETE]: '删除',
  [event.EVENT_CARD_ENABLE]: '启用',
  [event.EVENT_CARD_DISABLE]: '禁用',
};

/** Returns the text and icon for an entry of the lock's own log, which also records new users, keys etc. */
export function getLMDisplayUnlockItem(
  { unlockEventID, userId, keyId }: LogEntry,
  supportWear = false,
): TitledIcon {
  const cardEvent = cardEvents[unlockEventID];
  if (cardEvent) {
    const { name, icon } = cardKind(keyId, supportWear);
    return { title: cardEvent + name, icon };
  }
  if (unlockEventID === event.IC_CARD_UNLOCK_EVENT) {
    // Locks that support wearables store them as IC cards.
    const { name, icon } = supportWear ? wearable : icCard;
    return { title: `${name}开锁`, icon };
  }
  if (unlockEventID === event.PASSWORD_UNLOCK_EVENT && userId === TEMP_PASSWORD_USER) {
    return tempPassword;
  }
  return titles[unlockEventID] ?? unknownEntry;
}

/** The log contains key IDs in reverse byte order, so the last digits are the card type. */
function cardKind(keyId: string, supportWear: boolean) {
  switch (keyId.slice(-2)) {
    case '11':
      return { name: '华为智卡', icon: 'walletOutline' } as const;
    case '21':
      return supportWear ? wearable : icCard;
    case '71':
      return { name: '国密 V 卡', icon: 'cardAccountDetailsOutline' } as const;
    default:
      return { name: '门卡', icon: 'badgeAccountOutline' } as const;
  }
}
