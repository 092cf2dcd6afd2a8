import { alarms } from '@orsel/foundation/constants/alarms';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { accounts } from '../../cloud/accounts/Accounts';
import { looks } from '../../cloud/Looks';
import { type Ending, visits } from '../../cloud/Visits';
import { moveDoor, raiseAlarm } from '../../devices/general/atDoor';
import { gifs } from '../../phone/gifs';
import type { World } from '../../world/World';
import { action } from '../Action';
import { generalModel, locksNamed } from '../generalModels';

const group = 'General locks';
const { GENERAL_LOCK_WARNING_TYPE: alarm } = alarms;
const { REMOTE_LOOK_OUTSIDE_CMD: look } = remoteOperations;

/** Alarms by the numbers of the cloud, some with a subtype. */
const alarmChoices = {
  [alarm.STAY_TAKE_ALARM]: 'Somebody lingers',
  [alarm.SPY_ERR_ALARM]: 'Somebody pries at the lock',
  [alarm.PASSWORD_ERR_ALARM]: 'Many wrong passwords',
  [alarm.FINGER_THREAT_ALARM]: 'A finger asks for help',
  [alarm.LOCK_UNUSUAL]: 'The door is not closed',
  [`${alarm.LOW_BATERRY_ALARM}.0`]: 'The battery is low',
  [`${alarm.ARM_STATUS_ILLEGAL_UNLOCK}.0`]: 'Opened while armed',
  [alarm.LOCK_UPDATE_READY]: 'New firmware',
};

/** Who has answered the visitor besides the app, or why nobody will. */
const endings: Readonly<Record<Ending, string>> = {
  opened: 'Leo opens',
  refused: 'Leo refuses',
  wrongPassword: 'Leo mistypes his password',
  taken: 'Leo takes the call',
  replaced: 'The lock gives up',
  tooLate: 'Time runs out',
};

function endVisits(world: World, model: string, ending: Ending) {
  const leo = accounts(world).findOrCreate('86', '13800000002');
  leo.nickName ||= 'Leo';
  for (const { lock } of locksNamed(world, model)) {
    visits(world).waiting(lock.serial)?.close(ending, leo);
  }
}

export const generalDoorActions = [
  action({
    name: 'raiseAlarm',
    title: 'The lock raises an alarm',
    group,
    fields: {
      model: generalModel,
      alarm: { label: 'Alarm', value: String(alarm.STAY_TAKE_ALARM), choices: alarmChoices },
    },
    run(world, { model, alarm: chosen }) {
      const [type, subtype] = chosen.split('.').map(Number);
      for (const home of locksNamed(world, model)) raiseAlarm(home, type ?? 0, subtype);
    },
  }),

  action({
    name: 'moveDoor',
    title: 'Somebody goes through the door',
    group,
    fields: {
      model: generalModel,
      door: { label: 'The door is', value: 'open', choices: { open: 'Opened', closed: 'Closed' } },
    },
    run(world, { model, door }) {
      for (const home of locksNamed(world, model)) moveDoor(home, door === 'open');
    },
  }),

  action({
    name: 'endVisit',
    title: 'The visitor is answered by another',
    group,
    fields: {
      model: generalModel,
      ending: { label: 'How', value: 'opened', choices: endings },
    },
    run: (world, { model, ending }) => endVisits(world, model, ending as Ending),
  }),

  action({
    name: 'endLook',
    title: 'The lock stops showing the door',
    group,
    fields: {
      reason: {
        label: 'Why',
        value: String(look.LOCK_CANCELED),
        choices: {
          [look.LOCK_CANCELED]: 'Somebody uses it',
          [look.LOCK_BAT_LOW]: 'Low battery',
          [look.LOCK_MANAGE]: 'It is being managed',
          [look.LOOK_CHATTING]: 'A visitor calls',
          [look.REMOTE_OUTLOOK_BUSY]: 'It is busy',
          [look.REMOTE_OUTLOOK_INTERRUPT]: 'The link breaks',
        },
      },
    },
    run(world, { reason }) {
      for (const one of looks(world).running) one.become(Number(reason));
    },
  }),

  action({
    name: 'setThemeOutcome',
    title: 'The lock takes new themes',
    group,
    fields: {
      model: generalModel,
      result: {
        label: 'How',
        value: '0',
        choices: { 0: 'As it should', 1: 'It fails', 103: 'Too late' },
      },
    },
    run(world, { model, result }) {
      for (const { themes } of locksNamed(world, model)) themes.result = Number(result);
    },
  }),

  action({
    name: 'setPictureSize',
    title: "The person's own pictures are",
    group,
    fields: {
      size: {
        label: 'How rich',
        value: (world) => String(gifs(world).bytesPerLine),
        choices: { 0: 'Simple', 1000: 'Too rich for a theme' },
      },
    },
    run(world, { size }) {
      gifs(world).bytesPerLine = Number(size);
    },
  }),
];
