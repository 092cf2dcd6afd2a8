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
const { GENERAL_LOCK_WARNING_TYPE: alarmType } = alarms;
const { REMOTE_LOOK_OUTSIDE_CMD: monitorStatus } = remoteOperations;

/** Alarm types of the cloud. Some have a subtype after the dot. */
const alarmChoices = {
  [alarmType.STAY_TAKE_ALARM]: 'Loitering',
  [alarmType.SPY_ERR_ALARM]: 'Tampering',
  [alarmType.PASSWORD_ERR_ALARM]: 'Wrong passwords',
  [alarmType.FINGER_THREAT_ALARM]: 'Duress fingerprint',
  [alarmType.LOCK_UNUSUAL]: 'Door left open',
  [`${alarmType.LOW_BATERRY_ALARM}.0`]: 'Low battery',
  [`${alarmType.ARM_STATUS_ILLEGAL_UNLOCK}.0`]: 'Opened while armed',
  [alarmType.LOCK_UPDATE_READY]: 'New firmware',
};

const visitEndings: Readonly<Record<Exclude<Ending, 'replaced'> | 'answeredByOther', string>> = {
  opened: 'Leo opens the door',
  refused: 'Leo refuses',
  wrongPassword: 'Leo enters a wrong password',
  answeredByOther: 'Leo answers the call',
  interrupted: 'Somebody uses the lock',
  left: 'The visitor leaves',
  timedOut: 'Timeout',
};

function currentVisit(world: World) {
  const visit = visits(world).findPending(currentLock(world)?.serial ?? '');
  return visit && { world, visit };
}

const connectedLock = (world: World) =>
  lockRegistry(world).all.find(({ isConnected }) => isConnected);

export const doorEvents = [
  actionOn(currentGeneralLock, {
    name: 'raiseAlarm',
    title: 'Alarm',
    group,
    fields: { alarm: { value: String(alarmType.STAY_TAKE_ALARM), choices: alarmChoices } },
    run(generalLock, { alarm: typeAndSubtype }) {
      const [type, subtype] = typeAndSubtype.split('.').map(Number);
      raiseAlarm(generalLock, type ?? 0, subtype);
    },
  }),

  actionOn(currentVisit, {
    name: 'endVisit',
    title: 'Visit',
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
    title: 'End the live view',
    group,
    fields: {
      reason: {
        value: String(monitorStatus.LOCK_CANCELED),
        choices: {
          [monitorStatus.LOCK_CANCELED]: 'Somebody uses the lock',
          [monitorStatus.LOCK_BAT_LOW]: 'Low battery',
          [monitorStatus.LOCK_MANAGE]: 'The lock is being managed',
          [monitorStatus.LOOK_CHATTING]: 'A visitor calls',
          [monitorStatus.REMOTE_OUTLOOK_BUSY]: 'Busy',
          [monitorStatus.REMOTE_OUTLOOK_INTERRUPT]: 'Connection lost',
        },
      },
    },
    run: (session, { reason }) => session.setStatus(Number(reason)),
  }),

  actionOn(connectedLock, {
    name: 'endManagement',
    title: 'End management at the lock',
    group,
    run: endManagement,
  }),

  actionOn(connectedLock, {
    name: 'breakLink',
    title: 'Move out of range',
    group,
    // `true` simulates a connection error.
    run: (lock) => lock.closeConnection(true),
  }),
];
