import { formats } from '@orsel/foundation/constants/formats';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { applyAccessChanges } from '../../cloud/locks/accessChanges';
import { buildPasswordResetText } from '../../devices/general/buildPasswordResetText';
import { asGeneralLock } from '../../devices/general/generalLocks';
import type { LockFaults } from '../../devices/lock/LockFaults';
import { manyThemes } from '../../sample/themes';
import { actionOn } from '../Action';
import { currentGeneralLock, currentLockWithUsers, currentTolvinLock } from '../currentLock';
import { showQrCode } from '../showQrCode';

const {
  MAGIC_NUM,
  VERSION: { VERSION_2 },
  QR_TYPE: { RESET_ADMIN_PWD },
} = formats.GENERAL_QR_CODE_FORMAT;

const group = 'Lock';

const states = {
  awake: { online: 1, onlineV2: 1 },
  asleep: { online: 1, onlineV2: 2 },
  offline: { online: 0, onlineV2: 0 },
};
type State = keyof typeof states;

const faultModes: Readonly<Record<string, LockFaults | undefined>> = {
  silent: { silent: true },
  busy: { busy: true },
  refuses: { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' },
  noKey: { enrolmentResult: 183 },
  knownKey: { enrolmentResult: 181 },
  noBond: { bondResult: 1 },
  noNetwork: { joinResult: 100 },
  losesPower: { losesPower: true },
  old: { oldCertificateRequest: true, noVolume: true },
};

export const lockActions = [
  actionOn(currentGeneralLock, {
    name: 'setLockState',
    title: 'State',
    group,
    fields: {
      state: {
        value({ status: { online, onlineV2 = online } }) {
          if (!online) {
            return 'offline';
          }
          return onlineV2 === states.asleep.onlineV2 ? 'asleep' : 'awake';
        },
        choices: { awake: 'Awake', asleep: 'Asleep', offline: 'Offline' },
      },
    },
    run(generalLock, { state }) {
      generalLock.status = { ...generalLock.status, ...states[state as State] };
    },
  }),

  actionOn(currentGeneralLock, {
    name: 'setLockReachable',
    title: 'Keep-alive',
    group,
    fields: {
      reachable: {
        // `r_video` is the lock's keep-alive setting.
        value: ({ params }) => (params.lock.r_video ? 'yes' : 'no'),
        choices: { yes: 'On', no: 'Off' },
      },
    },
    run(generalLock, { reachable }) {
      generalLock.params.lock = {
        ...generalLock.params.lock,
        r_video: reachable === 'yes' ? 1 : 0,
      };
    },
  }),

  actionOn(currentGeneralLock, {
    name: 'setThemeOutcome',
    title: 'New themes',
    group,
    fields: {
      result: {
        value: ({ themes }) => String(themes.nextResult),
        // Result codes of the lock. With 103, a timeout, the lock never applies the change.
        choices: { 0: 'Accepted', 1: 'Rejected', 103: 'Timeout' },
      },
    },
    run({ themes }, { result }) {
      themes.nextResult = Number(result);
    },
  }),

  actionOn(currentGeneralLock, {
    name: 'fillThemeLibrary',
    title: 'Theme library',
    group,
    fields: {
      size: {
        value: ({ themes }) => (themes.rows.length > manyThemes.length ? 'many' : 'few'),
        choices: { few: 'Small', many: 'Over 200' },
      },
    },
    run({ themes }, { size }) {
      const ids = manyThemes.map(({ themeId }) => themeId);
      const others = themes.rows.filter(({ themeId }) => !ids.includes(themeId));
      themes.rows = size === 'many' ? [...others, ...manyThemes] : others;
    },
  }),

  actionOn(currentTolvinLock, {
    name: 'chooseLockMood',
    title: 'Behavior',
    group,
    fields: {
      mood: {
        value: (lock) =>
          Object.keys(faultModes).find((mood) => faultModes[mood] === lock.faults) ?? 'well',
        choices: {
          well: 'Normal',
          silent: "Doesn't respond",
          busy: 'Busy with another phone',
          refuses: 'Rejects the next command',
          noKey: "Doesn't detect fingers and cards",
          knownKey: 'Reports new keys as duplicates',
          noBond: 'Rejects new phones',
          noNetwork: "Doesn't find the Wi-Fi network",
          losesPower: 'Loses power during a firmware update',
          old: 'First version of its model',
        },
      },
    },
    run(lock, { mood }) {
      lock.faults = faultModes[mood] ?? {};
      if (lock.faults.busy) {
        lock.send(ble.BLE_P_CMD_LOCK_BUSY_NOTI);
      }
    },
  }),

  actionOn(currentTolvinLock, {
    name: 'offerFirmware',
    title: 'New firmware',
    group,
    // The app calls a new major version an upgrade, and any other new version an update.
    fields: { kind: { value: 'update', choices: { update: 'Update', upgrade: 'Upgrade' } } },
    run(lock, { kind }) {
      const [major, minor, build] = lock.firmware;
      const next = kind === 'upgrade' ? ([major + 1, 0] as const) : ([major, minor + 1] as const);
      lock.newFirmware = [...next, build + 100];
      const title = `New firmware is available for the ${lock.model} lock`;
      lock.world.events.add({ kind: 'world', title });
    },
  }),

  actionOn(currentLockWithUsers, {
    name: 'callCloud',
    title: 'Fetch pending commands from the cloud',
    group,
    run(lock) {
      const commandCount = asGeneralLock(lock)?.synchronise() ?? applyAccessChanges(lock);
      const done = commandCount === 1 ? '1 command' : `${commandCount} commands`;
      const title = `The ${lock.model} lock has executed ${done}`;
      lock.world.events.add({ kind: 'world', title });
    },
  }),

  actionOn(currentGeneralLock, {
    name: 'showResetCode',
    title: 'Show the QR code for a new password',
    group,
    run: (generalLock) =>
      showQrCode(generalLock.lock, 'A new password for the', (account) => {
        // The user types the code 314159 on the lock within ten minutes.
        const payload = buildPasswordResetText(generalLock, account, '314159', 10);
        return [MAGIC_NUM, VERSION_2, RESET_ADMIN_PWD, payload].join('$');
      }),
  }),
];
