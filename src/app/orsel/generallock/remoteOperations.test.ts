import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { cardFor } from '@orsel/testing/cardFor';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { type Fault, faults } from '@simulator/cloud/Faults';
import { hashPassword } from '@simulator/devices/general/People';
import { decodeName } from '@simulator/devices/lock/fields';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { flags } from '@simulator/devices/lock/usersAndKeys';
import { ServiceError } from '@simulator/ServiceError';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from './GeneralLocalManagerController';
import { getUnlockKey } from './shared/lockKeys';

const simulated = simulatedWorld();
const setting = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

const password = '246810';
const phoneNumber = '13900000002';
const friend = () => simulated.world.account(phoneNumber);

afterEach(clearCache);
afterEach(() => jest.useRealTimers());

const atHome = (model?: string) => signInWithLock(simulated.world, model);

type AtHome = Awaited<ReturnType<typeof atHome>>;

interface Change {
  ask(home: AtHome): Operation<unknown>;
  state(home: AtHome): unknown;
  /** Before and after the lock has carried it out. */
  readonly becomes: readonly [unknown, unknown];
}

const user = ({ generalLock }: AtHome, id = 1) => generalLock.people.requireUser(id);
const isOff = (subject?: { flags: number }) => !!((subject?.flags ?? 0) & flags.forbidden);

const operations: Readonly<Record<string, Change>> = {
  'a phone for a new user': {
    ask: ({ card }) =>
      generalLocks().remoteAddGeneralLockUserPhoneNumber(phoneNumber, '86', card, '李雷', password),
    state: ({ generalLock }) => generalLock.lock.users.slice(3).map(({ name }) => decodeName(name)),
    becomes: [[], ['李雷']],
  },
  'a phone for a known user': {
    ask: ({ card }) =>
      generalLocks().remoteAddGeneralLockUserPhoneNumber(
        phoneNumber,
        '86',
        card,
        'Leo',
        password,
        2,
      ),
    state: ({ generalLock }) => generalLock.people.find(friend().userId)?.user.id,
    becomes: [undefined, 2],
  },
  'a phone less': {
    ask({ generalLock, card }) {
      const { userId } = generalLock.people.getPhone(friend().addDevices(generalLock)).account;
      return generalLocks().remoteDeleteGeneralLockUserPhoneNumber(card, { userId }, password);
    },
    state: ({ generalLock }) => [
      friend().devices.length,
      generalLock.people.find(friend().userId)?.user.id,
    ],
    becomes: [
      [1, 2],
      [0, undefined],
    ],
  },
  'a first password': {
    ask(home) {
      home.generalLock.people.setPassword(user(home), undefined);
      const kind = setting.AddPasswordToOriginalUser;
      return generalLocks().remoteOperateGeneralLockUserPassword(home.card, kind, '111111');
    },
    state: (home) => home.generalLock.people.getPasswordHash(user(home)),
    becomes: [undefined, hashPassword('111111')],
  },
  'another password': {
    ask: ({ card }) =>
      generalLocks().remoteOperateGeneralLockUserPassword(
        card,
        setting.ChangePasswordFromOriginalUser,
        '111111',
        password,
      ),
    state: ({ generalLock }) =>
      [password, '111111'].map((typed) => typePassword(generalLock.lock, typed)),
    becomes: [
      [true, false],
      [false, true],
    ],
  },
  'no password': {
    ask: ({ card }) =>
      generalLocks().remoteOperateGeneralLockUserPassword(
        card,
        setting.DeletePasswordFromOriginalUser,
        '',
        password,
      ),
    state: (home) => home.generalLock.people.getPasswordHash(user(home)),
    becomes: [hashPassword(password), undefined],
  },
  'a user switched off': {
    ask: ({ card }) => generalLocks().disableLockUser(password, card, '小美'),
    state: (home) => isOff(user(home, 2)),
    becomes: [false, true],
  },
  'a user switched on': {
    ask(home) {
      user(home, 2).flags |= flags.forbidden;
      return generalLocks().enableLockUser(password, home.card, '小美');
    },
    state: (home) => isOff(user(home, 2)),
    becomes: [true, false],
  },
  'a key switched off': {
    ask: ({ generalLock, card }) =>
      generalLocks().disableKey(password, card, generalLock.lock.keys[1]?.id ?? ''),
    state: ({ generalLock }) => isOff(generalLock.lock.keys[1]),
    becomes: [false, true],
  },
  'another name': {
    ask: ({ card }) => generalLocks().editLockLocalUserName(card, 2, '小明'),
    state: (home) => decodeName(user(home, 2).name),
    becomes: ['小美', '小明'],
  },
  'another setting': {
    ask: ({ card }) => generalLocks().remoteSetLockParams(card, { optType: 1, setVal: '1' }),
    state: ({ generalLock }) => generalLock.settings.find(({ optType }) => optType === 1)?.status,
    becomes: ['0', '1'],
  },
  'an owner less': {
    ask: ({ card }) => generalLocks().deleteLock(card),
    state: ({ generalLock, account }) => generalLock.people.find(account.userId)?.user.id,
    becomes: [1, undefined],
  },
};

async function check(model: string, { ask, state, becomes }: Change) {
  const home = await atHome(model);
  await unwrap(ask(home));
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
  const { generalLock, card } = await atHome(model);
  await unwrap(
    generalLocks().remoteAddGeneralLockUserPhoneNumber(phoneNumber, '86', card, 'Leo', password),
  );
  generalLock.synchronise();
  const account = friend();
  const { lockSn, deviceId } = await cardFor(world.signIn(account), generalLock.deviceId);
  expect(lockSn).toBe(generalLock.lock.serial);
  const { unlockKey, localUid } = await getUnlockKey(deviceId);
  expect(unlockKey).toBe(generalLock.people.getPhone(account).secret.toString('base64'));
  expect(localUid).toBe('3');
});

test('the lock does nothing for a wrong password, and one task waits at a time', async () => {
  const { generalLock, card } = await atHome();
  const change = () =>
    describeOutcome(generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', '000000'));
  const type = DomainType.GENERAL_LOCK_LOCAL_REMOTE_OPERATE_USER_PASSWORD;
  expect(await change()).toMatchObject(['finish', { resultCode: 0 }]);
  expect(await change()).toEqual(['error', type, errorCodes.ERR_HTTP_SERVER_DATA_EXIST]);

  generalLock.synchronise();
  expect(generalLock.people.getPasswordHash(generalLock.people.requireUser(1))).toBe(
    hashPassword(password),
  );
  expect(generalLock.operateRecords[0]?.data).toContain('"result":446');
});

test.each<[string, Fault, (generalLock: AtHome['generalLock']) => unknown]>([
  ['has forgotten them already', { cut: true }, (generalLock) => generalLock.synchronise()],
  ['is offline', { status: 502 }, () => undefined],
])('a user can try again to leave a lock that %s', async (_, fault, prepare) => {
  const { generalLock, card, account } = await atHome();
  faults(simulated.world).set('DELETE_LOCK', { ...fault, times: 1 });
  const leave = () => describeOutcome(generalLocks().deleteLock(card));
  expect((await leave())[0]).toBe('error');
  prepare(generalLock);
  expect(await leave()).toEqual(['finish', card.lockSn]);
  expect(account.devices).toEqual([]);
});

test('a lock that could not be asked to forget the user stays theirs', async () => {
  const { generalLock, card, account } = await atHome();
  await unwrap(generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', password));
  const leave = () => describeOutcome(generalLocks().deleteLock(card));
  const { ERR_HTTP_SERVER_DATA_EXIST } = errorCodes;
  expect(await leave()).toEqual(['error', DomainType.DELETE_LOCK, ERR_HTTP_SERVER_DATA_EXIST]);
  expect(account.devices).toEqual([generalLock]);

  generalLock.synchronise();
  expect(await leave()).toEqual(['finish', card.lockSn]);
  generalLock.synchronise();
  expect(generalLock.people.find(account.userId)).toBeUndefined();
});

test('an order that nobody heard of is carried out once, and no other is taken for it meanwhile', async () => {
  freezeTime();
  const { generalLock, card } = await fastForward(atHome());
  const twiceAndLater = async (call: string, order: () => Operation<unknown>) => {
    faults(simulated.world).set(call, { cut: true, times: 3 });
    await fastForward(unwrap(order()));
    faults(simulated.world).set(call, { status: 504 });
    await fastForward(unwrap(order()));
    faults(simulated.world).clear();
    // This one may have another name or password.
    expect(await fastForward(describeOutcome(order()))).toContain(
      errorCodes.ERR_HTTP_SERVER_DATA_EXIST,
    );
    generalLock.synchronise();
    await fastForward(unwrap(order()));
    generalLock.synchronise();
  };
  await twiceAndLater('GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER', () =>
    generalLocks().remoteAddGeneralLockUserPhoneNumber(phoneNumber, '86', card, 'Leo', password),
  );
  const { userId } = friend();
  expect(generalLock.lock.users.filter(({ name }) => decodeName(name) === 'Leo')).toHaveLength(1);
  expect(generalLock.people.find(userId)).toBeDefined();

  await twiceAndLater('GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER', () =>
    generalLocks().remoteDeleteGeneralLockUserPhoneNumber(card, { userId }, password),
  );
  expect(generalLock.people.find(userId)).toBeUndefined();
});

test('an added phone counts as added though the cloud refuses the repeated request', async () => {
  freezeTime();
  const { generalLock, card } = await fastForward(atHome());
  const take = generalLock.runOnce.bind(generalLock);
  const refuse = () => {
    throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
  };
  jest.spyOn(generalLock, 'runOnce').mockImplementationOnce(take).mockImplementation(refuse);
  faults(simulated.world).set('GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER', { cut: true, times: 1 });
  const add = () =>
    generalLocks().remoteAddGeneralLockUserPhoneNumber(phoneNumber, '86', card, 'Leo', password);
  await fastForward(unwrap(add()));
  expect(generalLock.runOnce).toHaveBeenCalledTimes(2);
});
