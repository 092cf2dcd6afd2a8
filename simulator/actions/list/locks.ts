import { d1Locks } from '../../devices/d1/d1Locks';
import { endManagement, unlockWithFinger } from '../../devices/lock/atDoor';
import { locksAround } from '../../devices/lock/LocksAround';
import type { Tricks } from '../../devices/lock/Tricks';
import { lockModels } from '../../sample/lockModels';
import type { World } from '../../world/World';
import { action } from '../Action';

const withKeypad = lockModels.filter(({ road }) => /Ble$|KeyboardSoftAP/.test(road));
const models = Object.fromEntries(withKeypad.map(({ model }) => [model, model]));

const group = 'Lock';

const tricks: Readonly<Record<string, Tricks | undefined>> = {
  silent: { silent: true },
  busy: { busy: true },
  refuses: { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' },
  noKey: { enrolment: 186 },
  noBond: { bond: 1 },
  noNetwork: { joining: 100 },
  old: { oldRequest: true, noVolume: true },
};

/** The lock at which the person stands; there is always one. */
function lockAtHand(world: World) {
  return locksAround(world).atHand ?? world.lock();
}

function tell(world: World, title: string, text?: string) {
  world.events.add({ kind: 'world', title, text });
}

export const lockActions = [
  action({
    name: 'standAtLock',
    title: 'Stand at a lock',
    group,
    fields: {
      model: {
        label: 'Model',
        value: (world) => locksAround(world).atHand?.model ?? 'F8C',
        choices: models,
      },
      whose: {
        label: 'Which',
        value: 'mine',
        choices: { mine: 'The one at home', new: 'A new one from the shop' },
      },
    },
    run(world, { model, whose }) {
      const locks = locksAround(world);
      const known = whose === 'mine' ? locks.ofModel(model) : undefined;
      const lock = known ?? world.lock({ model, isNew: whose === 'new' });
      locks.atHand = lock;
      const password = lock.adminPassword ?? 'none yet';
      tell(world, `You stand at the ${model} lock`, `Its management password: ${password}`);
      return { serial: lock.serial, password: lock.adminPassword };
    },
  }),

  action({
    name: 'touchLock',
    title: 'Put a finger on the lock',
    group,
    run: (world) => unlockWithFinger(lockAtHand(world)),
  }),

  action({
    name: 'endManagement',
    title: 'End management at the lock',
    group,
    run: (world) => endManagement(lockAtHand(world)),
  }),

  action({
    name: 'breakLink',
    title: 'Walk out of reach',
    group,
    run: (world) => lockAtHand(world).hangUp(true),
  }),

  action({
    name: 'chooseLockMood',
    title: 'The lock behaves',
    group,
    fields: {
      mood: {
        label: 'How',
        value(world) {
          const present = locksAround(world).atHand?.tricks;
          return Object.keys(tricks).find((mood) => tricks[mood] === present) ?? 'well';
        },
        choices: {
          well: 'As it should',
          silent: 'Answers nothing',
          busy: 'Serves another phone',
          refuses: 'Refuses the next command',
          noKey: 'Reads no key in',
          noBond: 'Binds no phone',
          noNetwork: 'Finds no network',
          old: 'Like the first ones of its model',
        },
      },
    },
    run(world, { mood }) {
      lockAtHand(world).tricks = tricks[mood] ?? {};
    },
  }),

  action({
    name: 'offerFirmware',
    title: 'New firmware for the lock',
    group,
    fields: {
      kind: {
        label: 'Kind',
        value: 'update',
        choices: { update: 'An update', upgrade: 'An upgrade' },
      },
    },
    run(world, { kind }) {
      const lock = lockAtHand(world);
      const [major, minor, build] = lock.firmware;
      const next = kind === 'upgrade' ? ([major + 1, 0] as const) : ([major, minor + 1] as const);
      lock.newFirmware = [...next, build + 100];
      tell(world, `There is new firmware for the ${lock.model} lock`);
    },
  }),

  action({
    name: 'openLockNetwork',
    title: 'A D1 lock opens its network',
    group,
    run(world) {
      const lock = [...d1Locks(world).values()].find(({ isNew }) => isNew) ?? world.d1Lock();
      lock.openAccessPoint();
      tell(world, `The network ${lock.accessPoint} is there`, 'Join it with "Join a network".');
      return { accessPoint: lock.accessPoint };
    },
  }),
];
