/*
 * Turns simulated actions at the door into changes of the lock's state, records, warnings, pushes
 * and notifications. The remote, password and finger functions describe who opened and how, and
 * hand that to `openThenClose`, which opens at once and closes later on the world's clock.
 * `moveDoor` calls `open` and `close` directly, so opening from inside schedules no closing.
 * Alarms take a separate path through `addWarning` and don't move the door.
 */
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

// Events at the door of a General lock. The cloud records each event and notifies the phone.

const { UNLOCK_KEY_TYPE, UNLOCK_KEY_OPT_TYPE } = records;
const { GENERAL_LOCK_WARNING_TYPE } = alarms;
const visitorMedia = { imageUrl: picture('door-visitor'), videoUrl: video('door-visitor') };
/**
 * Takes the place of a lock user's ID in the record when the code belongs to no user.
 */
const TEMP_PASSWORD_USER_ID = 255;

/**
 * `data` replaces the default payload entirely, so a caller that passes it must include the device
 * ID itself.
 */
function notify({ lock, deviceId }: GeneralLock, text: string, type: number, data?: string) {
  const extras = { type, data: data ?? JSON.stringify({ deviceId }) };
  lock.world.phone.receiveNotification('Quillmarsh', text, extras);
}

function open(generalLock: GeneralLock, data: UnlockData) {
  // 1 = locked, 2 = unlocked.
  generalLock.status = { ...generalLock.status, door: 2 };
  // Record type 0 is an opening. `close` writes type 1, with no details about a person.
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

/**
 * Returns while the door is still open. The closing follows after `OPEN_DURATION_MS` of the
 * world's clock.
 */
function openThenClose(generalLock: GeneralLock, data: UnlockData) {
  open(generalLock, data);
  generalLock.lock.world.clock.schedule(OPEN_DURATION_MS, () => close(generalLock));
}

const localUser = ({ id, name }: LockUser) => ({
  localUserId: id,
  localUserName: decodeName(name),
});

/**
 * Names two identities: the lock's user and the cloud account linked to it. The other ways to open
 * give at most the lock's user.
 */
export const openRemotely = (generalLock: GeneralLock, { account, user }: PairedPhone) =>
  openThenClose(generalLock, {
    keyType: UNLOCK_KEY_TYPE.REMOTE_UNLOCK,
    optType: UNLOCK_KEY_OPT_TYPE.REMOTE_UNLOCK_EVENT,
    ...localUser(user),
    userId: account.userId,
    userNickname: account.nickName,
  });

/** Without `user`, the visitor has typed a temporary password. */
export function openByPassword(generalLock: GeneralLock, user?: LockUser) {
  const userFields = user
    ? localUser(user)
    : { localUserId: TEMP_PASSWORD_USER_ID, localUserName: '' };
  openThenClose(generalLock, {
    keyType: UNLOCK_KEY_TYPE.PWD_KEY,
    optType: UNLOCK_KEY_OPT_TYPE.NORMAL,
    ...userFields,
  });
  // A temporary password doesn't tell who came, so the record gets a capture as well. Its type is
  // 1, while `captureVisitor` uses 0.
  if (!user) {
    generalLock.addCapture({ type: 1, ...visitorMedia });
  }
}

export const openByFinger = (generalLock: GeneralLock, user: LockUser) =>
  openThenClose(generalLock, {
    keyType: UNLOCK_KEY_TYPE.FINGER_KEY,
    optType: UNLOCK_KEY_OPT_TYPE.NORMAL,
    ...localUser(user),
  });

export const captureVisitor = (generalLock: GeneralLock) =>
  generalLock.addCapture({ type: 0, ...visitorMedia });

/** Opens or closes the door from inside. */
export function moveDoor(generalLock: GeneralLock, isOpen: boolean) {
  if (isOpen) {
    open(generalLock, {
      keyType: UNLOCK_KEY_TYPE.Electronic_door_unlock_EVENT,
      optType: UNLOCK_KEY_OPT_TYPE.NORMAL,
    });
    // `open` and `close` only send the push about a new record. This visible notification is
    // specific to moves from inside.
    notify(generalLock, 'The door was opened.', notifications.HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY);
    return;
  }
  close(generalLock);
  notify(generalLock, 'The door was closed.', notifications.HOME_NOTIFY_TYPE_CLOSE_DOOR_NOTIFY);
}

/** Raised after too many wrong attempts. The lock then rejects all attempts for a while. */
const freezeAlarms: readonly number[] = [
  GENERAL_LOCK_WARNING_TYPE.FINGER_ERR_ALARM,
  GENERAL_LOCK_WARNING_TYPE.PASSWORD_ERR_ALARM,
  GENERAL_LOCK_WARNING_TYPE.NFC_ERR_ALARM,
  GENERAL_LOCK_WARNING_TYPE.FACE_ERR_ALARM,
];

/**
 * Adds a warning for every alarm type, but notifies the phone only of loitering, prying and
 * freezing.
 */
export function raiseAlarm(generalLock: GeneralLock, alarmType: number, subtype?: number) {
  const isLoitering = alarmType === GENERAL_LOCK_WARNING_TYPE.STAY_TAKE_ALARM;
  // False for other alarms, and spreading false adds no fields, so only loitering has media.
  const media = isLoitering && {
    alarmUrl: visitorMedia.imageUrl,
    alarmVideoUrl: visitorMedia.videoUrl,
  };
  const { triggerTime } = generalLock.addWarning({
    alarmType,
    subtype,
    importanceLevel: 3,
    ...media,
  });
  if (isLoitering) {
    // The payload is text joined by `||`, not JSON: device ID, alarm type, picture URL, time. The
    // time comes from the stored warning, so both agree.
    const data = [generalLock.deviceId, alarmType, visitorMedia.imageUrl, triggerTime].join('||');
    const type = notifications.HOME_NOTIFY_TYPE_LOCK_STAY_ALARM_GENERAL;
    notify(generalLock, 'Somebody lingers at the door.', type, data);
  } else if (alarmType === GENERAL_LOCK_WARNING_TYPE.SPY_ERR_ALARM) {
    notify(generalLock, 'Somebody pries at the lock.', notifications.HOME_NOTIFY_TYPE_PRY_NOTIFY);
  } else if (freezeAlarms.includes(alarmType)) {
    notify(generalLock, 'The lock has frozen.', notifications.HOME_NOTIFY_TYPE_FREEZE_NOTIFY);
  }
}
