import { formats } from '@orsel/foundation/constants/formats';
import type { Account } from '../../cloud/accounts/Account';
import { sessions } from '../../cloud/accounts/Sessions';
import { allGeneralLocks, generalLock } from '../../devices/general/generalLocks';
import { resetCode } from '../../devices/general/resetCode';
import { scanner } from '../../phone/Scanner';
import type { World } from '../../world/World';
import { action } from '../Action';
import { generalModel, locksNamed } from '../generalModels';

const {
  MAGIC_NUM,
  VERSION: { VERSION_2 },
  QR_TYPE: { RESET_ADMIN_PWD },
} = formats.GENERAL_QR_CODE_FORMAT;

const group = 'General locks';

const states = {
  awake: { online: 1, onlineV2: 1 },
  asleep: { online: 1, onlineV2: 2 },
  offline: { online: 0, onlineV2: 0 },
};

/** The lock shows the person a QR code, and he holds his phone to it. */
function show(world: World, model: string, codeFor: (account: Account) => string | undefined) {
  const [session] = sessions(world).all();
  const code = session && codeFor(session.account);
  const title = code
    ? `The ${model} lock shows a code`
    : 'Sign in first: the code is for you alone';
  world.events.add({ kind: 'world', title, text: code });
  if (code) scanner(world).hold(code);
  return code;
}

export const generalLockActions = [
  action({
    name: 'setGeneralLock',
    title: 'The lock is',
    group,
    fields: {
      model: generalModel,
      state: {
        label: 'State',
        value: 'awake',
        choices: { awake: 'Awake', asleep: 'Asleep', offline: 'Offline' },
      },
      keepAlive: {
        label: 'Keeps itself reachable',
        value: 'yes',
        choices: { yes: 'Yes', no: 'No' },
      },
    },
    run(world, { model, state, keepAlive }) {
      for (const home of locksNamed(world, model)) {
        home.status = { ...home.status, ...states[state as keyof typeof states] };
        const r_video = keepAlive === 'yes' ? 1 : 0;
        home.params.lock = { ...home.params.lock, r_video };
      }
    },
  }),

  action({
    name: 'showBindingCode',
    title: 'A new lock shows its code',
    group,
    fields: { model: generalModel },
    run(world, { model }) {
      const { binding } = generalLock(world.lock({ model, isNew: true }));
      return show(world, model, (account) => binding?.codeFor(account));
    },
  }),

  action({
    name: 'typeBindingCode',
    title: 'Type the code at the lock',
    group,
    run(world) {
      for (const { binding } of allGeneralLocks(world)) binding?.typeCode();
    },
  }),

  action({
    name: 'showResetCode',
    title: 'The lock shows the code for a new password',
    group,
    fields: { model: generalModel },
    run(world, { model }) {
      const [home] = locksNamed(world, model);
      return show(world, model, (account) => {
        const payload = home && resetCode(home, account, '314159', 10);
        return payload && [MAGIC_NUM, VERSION_2, RESET_ADMIN_PWD, payload].join('$');
      });
    },
  }),
];
