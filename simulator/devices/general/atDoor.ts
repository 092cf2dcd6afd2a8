import { JPushType } from '@orsel/cloud/push/JPushType';
import { alarms } from '@orsel/foundation/constants/alarms';
import { notifications } from '@orsel/foundation/constants/notifications';
import { records } from '@orsel/foundation/constants/records';
import type { UnlockData } from '@orsel/generallock/types';
import { picture, video } from '../../sample/urls';
import { decodeName } from '../lock/fields';
import { OPEN_DURATION_MS } from '../lock/openDoor';
import type { LockUser } from '../lock/usersAndKeys';
import type { GeneralLock } from './GeneralLock';
import type { PairedPhone } from './People';

// What happens at a General lock, of which its cloud keeps records and tells the phone.

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE: way } = records;
const { GENERAL_LOCK_WARNING_TYPE: alarm } = alarms;
const visitor = { imageUrl: picture('door-visitor'), videoUrl: video('door-visitor') };
const TEMPORARY = 255;

function notify({ lock, deviceId }: GeneralLock, text: string, type: number, data?: string) {
  const notice = { type, data: data ?? JSON.stringify({ deviceId }) };
  lock.world.phone.receiveNotification('Quillmarsh', text, notice);
}

function open(generalLock: GeneralLock, data: UnlockData) {
  generalLock.status = { ...generalLock.status, door: 2 };
  generalLock.addRecord(0, data);
  generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
  const title = `The ${generalLock.lock.model} lock opens`;
  generalLock.lock.world.events.add({ kind: 'world', title });
}

function close(generalLock: GeneralLock) {
  generalLock.status = { ...generalLock.status, door: 1 };
  generalLock.addRecord(1, {});
  generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
}

/** Somebody comes in, and the lock locks itself behind them. */
function openThenClose(generalLock: GeneralLock, data: UnlockData) {
  open(generalLock, data);
  generalLock.lock.world.clock.schedule(OPEN_DURATION_MS, () => close(generalLock));
}

const localUser = ({ id, name }: LockUser) => ({
  localUserId: id,
  localUserName: decodeName(name),
});

/** For a user who has asked with their phone. */
export const openRemotely = (generalLock: GeneralLock, { account, user }: PairedPhone) =>
  openThenClose(generalLock, {
    keyType: key.REMOTE_UNLOCK,
    optType: way.REMOTE_UNLOCK_EVENT,
    ...localUser(user),
    userId: account.userId,
    userNickname: account.nickName,
  });

/** For a password on the keypad, a user's or a temporary one. */
export function openByPassword(generalLock: GeneralLock, user?: LockUser) {
  const by = user ? localUser(user) : { localUserId: TEMPORARY, localUserName: '' };
  openThenClose(generalLock, { keyType: key.PWD_KEY, optType: way.NORMAL, ...by });
  if (!user) {
    generalLock.addCapture({ type: 1, ...visitor });
  }
}

export const openByFinger = (generalLock: GeneralLock, user: LockUser) =>
  openThenClose(generalLock, { keyType: key.FINGER_KEY, optType: way.NORMAL, ...localUser(user) });

/** Somebody rings; the camera looks who it is. */
export const captureVisitor = (generalLock: GeneralLock) =>
  generalLock.addCapture({ type: 0, ...visitor });

/** Somebody opens the door from inside, and closes it again. */
export function moveDoor(generalLock: GeneralLock, isOpen: boolean) {
  if (isOpen) {
    open(generalLock, { keyType: key.Electronic_door_unlock_EVENT, optType: way.NORMAL });
    notify(generalLock, 'The door was opened.', notifications.HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY);
    return;
  }
  close(generalLock);
  notify(generalLock, 'The door was closed.', notifications.HOME_NOTIFY_TYPE_CLOSE_DOOR_NOTIFY);
}

const frozen: readonly number[] = [
  alarm.FINGER_ERR_ALARM,
  alarm.PASSWORD_ERR_ALARM,
  alarm.NFC_ERR_ALARM,
  alarm.FACE_ERR_ALARM,
];

export function raiseAlarm(generalLock: GeneralLock, alarmType: number, subtype?: number) {
  const lingers = alarmType === alarm.STAY_TAKE_ALARM;
  const media = lingers && { alarmUrl: visitor.imageUrl, alarmVideoUrl: visitor.videoUrl };
  const { triggerTime } = generalLock.addWarning({
    alarmType,
    subtype,
    importanceLevel: 3,
    ...media,
  });
  if (lingers) {
    const data = [generalLock.deviceId, alarmType, visitor.imageUrl, triggerTime].join('||');
    const type = notifications.HOME_NOTIFY_TYPE_LOCK_STAY_ALARM_GENERAL;
    notify(generalLock, 'Somebody lingers at the door.', type, data);
  } else if (alarmType === alarm.SPY_ERR_ALARM) {
    notify(generalLock, 'Somebody pries at the lock.', notifications.HOME_NOTIFY_TYPE_PRY_NOTIFY);
  } else if (frozen.includes(alarmType)) {
    notify(generalLock, 'The lock has frozen.', notifications.HOME_NOTIFY_TYPE_FREEZE_NOTIFY);
  }
}
