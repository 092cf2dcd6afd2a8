import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { cardFor } from '@orsel/testing/cardFor';
import { outcomeOf } from '@orsel/testing/outcomeOf';
import { reported } from '@orsel/testing/reported';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { digest } from '@simulator/devices/general/People';
import { nameIn } from '@simulator/devices/lock/fields';
import { flags } from '@simulator/devices/lock/people';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import { GeneralLocalManagerController } from './GeneralLocalManagerController';
import { getUnlockKey } from './shared/lockKeys';

const simulated = simulatedWorld();
const controller = () => GeneralLocalManagerController.getInstance();
const setting = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

const password = '246810';
const phoneNumber = '13900000002';
const friend = () => simulated.world.account(phoneNumber);

afterEach(clearCache);

async function atHome(model?: string) {
  const robin = robinAtHome(simulated.world, model);
  return { ...robin, card: await cardFor(robin.user, robin.home.deviceId) };
}

type AtHome = Awaited<ReturnType<typeof atHome>>;

interface Operation {
  ask(home: AtHome, to: Receiver): unknown;
  state(home: AtHome): unknown;
  /** Before and after the lock has carried it out. */
  readonly becomes: readonly [unknown, unknown];
}

const user = ({ home }: AtHome, id = 1) => home.people.userWithId(id);
const isOff = (subject?: { flags: number }) => !!((subject?.flags ?? 0) & flags.forbidden);

const operations: Readonly<Record<string, Operation>> = {
  'a phone for a new user': {
    ask: ({ card }, to) =>
      controller().remoteAddGeneralLockUserPhoneNumber(
        to,
        phoneNumber,
        '86',
        card,
        '李雷',
        password,
      ),
    state: ({ home }) => home.lock.users.slice(3).map(({ name }) => nameIn(name)),
    becomes: [[], ['李雷']],
  },
  'a phone for a known user': {
    ask: ({ card }, to) =>
      controller().remoteAddGeneralLockUserPhoneNumber(
        to,
        phoneNumber,
        '86',
        card,
        'Leo',
        password,
        2,
      ),
    state: ({ home }) => home.people.find(friend().userId)?.user.id,
    becomes: [undefined, 2],
  },
  'a phone less': {
    ask({ home, card }, to) {
      const { userId } = home.people.phoneOf(friend().owns(home)).account;
      return controller().remoteDeleteGeneralLockUserPhoneNumber(to, card, { userId }, password);
    },
    state: ({ home }) => [friend().devices.length, home.people.find(friend().userId)?.user.id],
    becomes: [
      [1, 2],
      [0, undefined],
    ],
  },
  'a first password': {
    ask(home, to) {
      home.home.people.setPassword(user(home), undefined);
      const kind = setting.AddPasswordToOriginalUser;
      return controller().remoteOperateGeneralLockUserPassword(to, home.card, kind, '111111');
    },
    state: (home) => home.home.people.passwordOf(user(home)),
    becomes: [undefined, digest('111111')],
  },
  'another password': {
    ask: ({ card }, to) =>
      controller().remoteOperateGeneralLockUserPassword(
        to,
        card,
        setting.ChangePasswordFromOriginalUser,
        '111111',
        password,
      ),
    state: ({ home }) => [password, '111111'].map((typed) => typePassword(home.lock, typed)),
    becomes: [
      [true, false],
      [false, true],
    ],
  },
  'no password': {
    ask: ({ card }, to) =>
      controller().remoteOperateGeneralLockUserPassword(
        to,
        card,
        setting.DeletePasswordFromOriginalUser,
        '',
        password,
      ),
    state: (home) => home.home.people.passwordOf(user(home)),
    becomes: [digest(password), undefined],
  },
  'a user switched off': {
    ask: ({ card }, to) => controller().disableLockUser(to, password, card, '小美'),
    state: (home) => isOff(user(home, 2)),
    becomes: [false, true],
  },
  'a user switched on': {
    ask(home, to) {
      user(home, 2).flags |= flags.forbidden;
      return controller().enableLockUser(to, password, home.card, '小美');
    },
    state: (home) => isOff(user(home, 2)),
    becomes: [true, false],
  },
  'a key switched off': {
    ask: ({ home, card }, to) =>
      controller().disableKey(to, password, card, home.lock.keys[1]?.id ?? ''),
    state: ({ home }) => isOff(home.lock.keys[1]),
    becomes: [false, true],
  },
  'another name': {
    ask: ({ card }, to) => controller().editLockLocalUserName(to, card, 2, '小明'),
    state: (home) => nameIn(user(home, 2).name),
    becomes: ['小美', '小明'],
  },
  'another setting': {
    ask: ({ card }, to) => controller().remoteSetLockParams(to, card, { optType: 1, setVal: '1' }),
    state: ({ home }) => home.settings.find(({ optType }) => optType === 1)?.status,
    becomes: ['0', '1'],
  },
  'an owner less': {
    ask: ({ card }, to) => controller().deleteLock(to, card),
    state: ({ home, account }) => home.people.find(account.userId)?.user.id,
    becomes: [1, undefined],
  },
};

async function check(model: string, { ask, state, becomes }: Operation) {
  const home = await atHome(model);
  await reported((to) => ask(home, to));
  expect(state(home)).toEqual(becomes[0]);
  // The lock is awake and fetches its tasks by itself.
  simulated.world.clock.advance(10_000);
  expect(state(home)).toEqual(becomes[1]);
}

test.each(Object.entries(operations))('the lock has %s once it has called the cloud', (_, one) =>
  check('Z3R', one),
);

const withPassword = ['a phone less', 'another password', 'a user switched off'];
test.each(Object.entries(operations).filter(([name]) => withPassword.includes(name)))(
  'a lock that reads passwords in the newer cipher has %s',
  (_, one) => check('W7', one),
);

test.each(['Z3R', 'W7'])('a new phone shares a secret with a %s', async (model) => {
  const { world } = simulated;
  const { home, card } = await atHome(model);
  await reported((to) =>
    controller().remoteAddGeneralLockUserPhoneNumber(to, phoneNumber, '86', card, 'Leo', password),
  );
  home.synchronise();
  const account = friend();
  const { lockSn, deviceId } = await cardFor(world.signIn(account), home.deviceId);
  expect(lockSn).toBe(home.lock.serial);
  const { unlockKey, localUid } = await getUnlockKey(deviceId);
  expect(unlockKey).toBe(home.people.phoneOf(account).secret.toString('base64'));
  expect(localUid).toBe('3');
});

test('the lock does nothing for a wrong password, and one task waits at a time', async () => {
  const { home, card } = await atHome();
  const change = () =>
    outcomeOf((to) => controller().remoteOperateGeneralLockUserPassword(to, card, 5, '', '000000'));
  const type = DomainType.GENERAL_LOCK_LOCAL_REMOTE_OPERATE_USER_PASSWORD;
  expect(await change()).toMatchObject(['finish', type, { resultCode: 0 }]);
  expect(await change()).toEqual(['error', type, errorCodes.ERR_HTTP_SERVER_DATA_EXIST]);

  home.synchronise();
  expect(home.people.passwordOf(home.people.userWithId(1))).toBe(digest(password));
  expect(home.operateRecords[0]?.data).toContain('"result":446');
});
