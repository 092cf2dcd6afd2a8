import { JPushType } from '@orsel/cloud/push/JPushType';
import { alarms } from '@orsel/foundation/constants/alarms';
import { notifications } from '@orsel/foundation/constants/notifications';
import { records } from '@orsel/foundation/constants/records';
import type { UnlockData } from '@orsel/generallock/types';
import { picture, video } from '../../sample/addresses';
import { nameIn } from '../lock/fields';
import { OPEN_FOR } from '../lock/openDoor';
import type { LockUser } from '../lock/usersAndKeys';
import type { GeneralLock } from './GeneralLock';
import type { Phone } from './People';

// What happens at a General lock, of which its cloud keeps records and tells the phone.

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE: way } = records;
const { GENERAL_LOCK_WARNING_TYPE: alarm } = alarms;
const visitor = { imageUrl: picture('door-visitor'), videoUrl: video('door-visitor') };
const TEMPORARY = 255;

function notify({ lock, deviceId }: GeneralLock, text: string, type: number, data?: string) {
  const notice = { type, data: data ?? JSON.stringify({ deviceId }) };
  lock.world.phone.receiveNotification('Quillmarsh', text, notice);
}

function open(home: GeneralLock, data: UnlockData) {
  home.status = { ...home.status, door: 2 };
  home.record(0, data);
  home.push(JPushType.JPUSH_LOCK_RECORD);
  const title = `The ${home.lock.model} lock opens`;
  home.lock.world.events.add({ kind: 'world', title });
}

function close(home: GeneralLock) {
  home.status = { ...home.status, door: 1 };
  home.record(1, {});
  home.push(JPushType.JPUSH_LOCK_RECORD);
}

/** Somebody comes in, and the lock locks itself behind them. */
function letIn(home: GeneralLock, data: UnlockData) {
  open(home, data);
  home.lock.world.clock.after(OPEN_FOR, () => close(home));
}

const localUser = ({ id, name }: LockUser) => ({
  localUserId: id,
  localUserName: nameIn(name),
});

/** For a user who has asked with their phone. */
export const openFromAfar = (home: GeneralLock, { account, user }: Phone) =>
  letIn(home, {
    keyType: key.REMOTE_UNLOCK,
    optType: way.REMOTE_UNLOCK_EVENT,
    ...localUser(user),
    userId: account.userId,
    userNickname: account.nickName,
  });

/** For a password on the keypad, a user's or a temporary one. */
export function openToPassword(home: GeneralLock, user?: LockUser) {
  const by = user ? localUser(user) : { localUserId: TEMPORARY, localUserName: '' };
  letIn(home, { keyType: key.PWD_KEY, optType: way.NORMAL, ...by });
  if (!user) {
    home.capture({ type: 1, ...visitor });
  }
}

export const openToFinger = (home: GeneralLock, user: LockUser) =>
  letIn(home, { keyType: key.FINGER_KEY, optType: way.NORMAL, ...localUser(user) });

/** Somebody rings; the camera looks who it is. */
export const ring = (home: GeneralLock) => home.capture({ type: 0, ...visitor });

/** Somebody opens the door from inside, and closes it again. */
export function moveDoor(home: GeneralLock, isOpen: boolean) {
  if (isOpen) {
    open(home, { keyType: key.Electronic_door_unlock_EVENT, optType: way.NORMAL });
    notify(home, 'The door was opened.', notifications.HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY);
    return;
  }
  close(home);
  notify(home, 'The door was closed.', notifications.HOME_NOTIFY_TYPE_CLOSE_DOOR_NOTIFY);
}

const frozen: readonly number[] = [
  alarm.FINGER_ERR_ALARM,
  alarm.PASSWORD_ERR_ALARM,
  alarm.NFC_ERR_ALARM,
  alarm.FACE_ERR_ALARM,
];

export function raiseAlarm(home: GeneralLock, alarmType: number, subtype?: number) {
  const lingers = alarmType === alarm.STAY_TAKE_ALARM;
  const media = lingers && { alarmUrl: visitor.imageUrl, alarmVideoUrl: visitor.videoUrl };
  const { triggerTime } = home.warn({ alarmType, subtype, importanceLevel: 3, ...media });
  if (lingers) {
    const data = [home.deviceId, alarmType, visitor.imageUrl, triggerTime].join('||');
    const type = notifications.HOME_NOTIFY_TYPE_LOCK_STAY_ALARM_GENERAL;
    notify(home, 'Somebody lingers at the door.', type, data);
  } else if (alarmType === alarm.SPY_ERR_ALARM) {
    notify(home, 'Somebody pries at the lock.', notifications.HOME_NOTIFY_TYPE_PRY_NOTIFY);
  } else if (frozen.includes(alarmType)) {
    notify(home, 'The lock has frozen.', notifications.HOME_NOTIFY_TYPE_FREEZE_NOTIFY);
  }
}
