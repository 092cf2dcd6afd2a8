import { alarms } from '@orsel/foundation/constants/alarms';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { accounts } from '../../cloud/accounts/Accounts';
import { monitorSessions } from '../../cloud/DoorMonitorSessions';
import { type Ending, visits } from '../../cloud/Visits';
import { raiseAlarm } from '../../devices/general/atDoor';
import { endManagement } from '../../devices/lock/atDoor';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import type { World } from '../../world/World';
import { actionOn } from '../Action';
import { currentGeneralLock, currentLock } from '../currentLock';

const group = 'At the door';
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
const visitEndings: Readonly<Record<Exclude<Ending, 'replaced'> | 'answeredByOther', string>> = {
  opened: 'Leo opens',
  refused: 'Leo refuses',
  wrongPassword: 'Leo mistypes his password',
  answeredByOther: 'Leo takes the call',
  interrupted: 'Somebody opens at the lock',
  left: 'They leave',
  timedOut: 'Time runs out',
};

function currentVisit(world: World) {
  const visit = visits(world).findPending(currentLock(world)?.serial ?? '');
  return visit && { world, visit };
}

/** The lock to which the phone speaks. */
const connectedLock = (world: World) =>
  lockRegistry(world).all.find(({ isConnected }) => isConnected);

/** The page shows most of these only while there is something to do. */
export const doorEvents = [
  actionOn(currentGeneralLock, {
    name: 'raiseAlarm',
    title: 'Alarm',
    group,
    fields: { alarm: { value: String(alarm.STAY_TAKE_ALARM), choices: alarmChoices } },
    run(generalLock, { alarm: chosen }) {
      const [type, subtype] = chosen.split('.').map(Number);
      raiseAlarm(generalLock, type ?? 0, subtype);
    },
  }),

  actionOn(currentVisit, {
    name: 'endVisit',
    title: 'Visitor',
    group,
    fields: { ending: { value: 'opened', choices: visitEndings } },
    run({ world, visit }, { ending }) {
      const leo = accounts(world).findOrCreate('86', '13800000002');
      leo.nickName ||= 'Leo';
      if (ending === 'answeredByOther') {
        visit.answeredBy = leo;
      } else {
        visit.close(ending as Ending, leo);
      }
    },
  }),

  actionOn((world) => monitorSessions(world).running[0], {
    name: 'endLook',
    title: 'Live picture',
    group,
    fields: {
      reason: {
        value: String(look.LOCK_CANCELED),
        choices: {
          [look.LOCK_CANCELED]: 'Somebody uses the lock',
          [look.LOCK_BAT_LOW]: 'Its battery is low',
          [look.LOCK_MANAGE]: 'It is being managed',
          [look.LOOK_CHATTING]: 'A visitor calls',
          [look.REMOTE_OUTLOOK_BUSY]: 'It is busy',
          [look.REMOTE_OUTLOOK_INTERRUPT]: 'The link breaks',
        },
      },
    },
    run: (running, { reason }) => running.setStatus(Number(reason)),
  }),

  actionOn(connectedLock, {
    name: 'endManagement',
    title: 'End management at the lock',
    group,
    run: endManagement,
  }),

  actionOn(connectedLock, {
    name: 'breakLink',
    title: 'Walk out of reach',
    group,
    run: (lock) => lock.closeConnection(true),
  }),
];
