import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { type Fault, faults } from '@simulator/cloud/Faults';
import { hashPassword } from '@simulator/devices/general/People';
import { decodeName } from '@simulator/devices/lock/fields';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { flagBits } from '@simulator/devices/lock/usersAndKeys';
import { ServiceError } from '@simulator/ServiceError';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from './GeneralLocalManagerController';
import { getSharedKeys } from './shared/lockKeys';

const simulated = simulatedWorld();
const settingType = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

const password = '246810';
const phoneNumber = '13900000002';
const friend = () => simulated.world.account(phoneNumber);

afterEach(clearCache);
afterEach(() => jest.useRealTimers());

const setUp = (model?: string) => signInWithLock(simulated.world, model);

type TestContext = Awaited<ReturnType<typeof setUp>>;

interface Change {
  send(context: TestContext): Operation<unknown>;
  state(context: TestContext): unknown;
  /** State before and after the lock has executed the command. */
  readonly states: readonly [unknown, unknown];
}

const user = ({ generalLock }: TestContext, id = 1) => generalLock.people.requireUser(id);
const isSuspended = (subject?: { flags: number }) => !!((subject?.flags ?? 0) & flagBits.forbidden);

const operations: Readonly<Record<string, Change>> = {
  'adds a phone for a new user': {
    send: ({ card }) =>
      generalLocks().remoteAddGeneralLockUserPhoneNumber(phoneNumber, '86', card, '李雷', password),
    state: ({ generalLock }) => generalLock.lock.users.slice(3).map(({ name }) => decodeName(name)),
    states: [[], ['李雷']],
  },
  'adds a phone for an existing user': {
    send: ({ card }) =>
      generalLocks().remoteAddGeneralLockUserPhoneNumber(
        phoneNumber,
        '86',
        card,
        'Leo',
        password,
        2,
      ),
    state: ({ generalLock }) => generalLock.people.findPhoneByAccountId(friend().userId)?.user.id,
    states: [undefined, 2],
  },
  'removes a phone': {
    send({ generalLock, card }) {
      // Adds the lock to the friend's account, and the friend's phone to the lock.
      const { userId } = generalLock.people.findOrAddPhone(
        friend().addDevices(generalLock),
      ).account;
      return generalLocks().remoteDeleteGeneralLockUserPhoneNumber(card, { userId }, password);
    },
    // Number of the friend's devices, and the lock user who has the friend's phone.
    state: ({ generalLock }) => [
      friend().devices.length,
      generalLock.people.findPhoneByAccountId(friend().userId)?.user.id,
    ],
    states: [
      [1, 2],
      [0, undefined],
    ],
  },
  'adds a password': {
    send(context) {
      context.generalLock.people.setPassword(user(context), undefined);
      const kind = settingType.AddPasswordToOriginalUser;
      return generalLocks().remoteOperateGeneralLockUserPassword(context.card, kind, '111111');
    },
    state: (context) => context.generalLock.people.getPasswordHash(user(context)),
    states: [undefined, hashPassword('111111')],
  },
  'changes the password': {
    send: ({ card }) =>
      generalLocks().remoteOperateGeneralLockUserPassword(
        card,
        settingType.ChangePasswordFromOriginalUser,
        '111111',
        password,
      ),
    state: ({ generalLock }) =>
      [password, '111111'].map((typed) => typePassword(generalLock.lock, typed)),
    states: [
      [true, false],
      [false, true],
    ],
  },
  'deletes the password': {
    send: ({ card }) =>
      generalLocks().remoteOperateGeneralLockUserPassword(
        card,
        settingType.DeletePasswordFromOriginalUser,
        '',
        password,
      ),
    state: (context) => context.generalLock.people.getPasswordHash(user(context)),
    states: [hashPassword(password), undefined],
  },
  'suspends a user': {
    send: ({ card }) => generalLocks().disableLockUser(password, card, '小美'),
    state: (context) => isSuspended(user(context, 2)),
    states: [false, true],
  },
  'resumes a user': {
    send(context) {
      user(context, 2).flags |= flagBits.forbidden;
      return generalLocks().enableLockUser(password, context.card, '小美');
    },
    state: (context) => isSuspended(user(context, 2)),
    states: [true, false],
  },
  'suspends a key': {
    send: ({ generalLock, card }) =>
      generalLocks().disableKey(password, card, generalLock.lock.keys[1]?.id ?? ''),
    state: ({ generalLock }) => isSuspended(generalLock.lock.keys[1]),
    states: [false, true],
  },
  'renames a user': {
    send: ({ card }) => generalLocks().editLockLocalUserName(card, 2, '小明'),
    state: (context) => decodeName(user(context, 2).name),
    states: ['小美', '小明'],
  },
  'changes a setting': {
    send: ({ card }) => generalLocks().remoteSetLockParams(card, { optType: 1, setVal: '1' }),
    state: ({ generalLock }) => generalLock.settings.find(({ optType }) => optType === 1)?.status,
    states: ['0', '1'],
  },
  'removes the signed-in user': {
    send: ({ card }) => generalLocks().deleteLock(card),
    state: ({ generalLock, account }) =>
      generalLock.people.findPhoneByAccountId(account.userId)?.user.id,
    states: [1, undefined],
  },
};

async function testChange(model: string, { send, state, states }: Change) {
  const context = await setUp(model);
  await unwrap(send(context));
  expect(state(context)).toEqual(states[0]);
  // The lock is awake, so it fetches its tasks.
  simulated.world.clock.advance(10_000);
  expect(state(context)).toEqual(states[1]);
}

test.each(Object.entries(operations))('%s after the lock has fetched the task', (_, change) =>
  testChange('Z3R', change),
);

const operationsWithPassword = ['removes a phone', 'changes the password', 'suspends a user'];
test.each(Object.entries(operations).filter(([name]) => operationsWithPassword.includes(name)))(
  '%s on a lock that expects the newer password encryption',
  (_, change) => testChange('W7', change),
);

test.each(['Z3R', 'W7'])('gives a new phone and the lock (%s) the same secret', async (model) => {
  const { world } = simulated;
  const { generalLock, card } = await setUp(model);
  await unwrap(
    generalLocks().remoteAddGeneralLockUserPhoneNumber(phoneNumber, '86', card, 'Leo', password),
  );
  generalLock.synchronise();
  const account = friend();
  const { lockSn, deviceId } = await signInAndLoadCard(world.signIn(account), generalLock.deviceId);
  expect(lockSn).toBe(generalLock.lock.serial);
  const { unlockKey, localUid } = await getSharedKeys(deviceId);
  expect(unlockKey).toBe(generalLock.people.findOrAddPhone(account).secret.toString('base64'));
  expect(localUid).toBe('3');
});

test('accepts a wrong password, but no second command until the lock has fetched the first', async () => {
  const { generalLock, card } = await setUp();
  // 5: deletes the password
  const change = () =>
    describeOutcome(generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', '000000'));
  const type = DomainType.GENERAL_LOCK_LOCAL_REMOTE_OPERATE_USER_PASSWORD;
  expect(await change()).toMatchObject(['finish', { resultCode: 0 }]);
  expect(await change()).toEqual(['error', type, errorCodes.ERR_HTTP_SERVER_DATA_EXIST]);

  generalLock.synchronise();
  expect(generalLock.people.getPasswordHash(generalLock.people.requireUser(1))).toBe(
    hashPassword(password),
  );
  // 446: wrong password.
  expect(generalLock.operateRecords[0]?.data).toContain('"result":446');
});

test.each<[string, Fault, (generalLock: TestContext['generalLock']) => unknown]>([
  [
    'the lock has already deleted the user',
    { cut: true },
    (generalLock) => generalLock.synchronise(),
  ],
  ["the lock hasn't deleted the user yet", { status: 502 }, () => undefined],
])('removes the lock from the account on the second attempt if %s', async (_, fault, prepare) => {
  const { generalLock, card, account } = await setUp();
  // Removing a lock takes two requests. This is the second one.
  faults(simulated.world).set('DELETE_LOCK', { ...fault, times: 1 });
  const removeLock = () => describeOutcome(generalLocks().deleteLock(card));
  expect((await removeLock())[0]).toBe('error');
  prepare(generalLock);
  expect(await removeLock()).toEqual(['finish', card.lockSn]);
  expect(account.devices).toEqual([]);
});

test('keeps the lock in the account if the cloud rejects the request to delete the user', async () => {
  const { generalLock, card, account } = await setUp();
  // 5: deletes the password. While this task is pending, the cloud rejects other changes to the lock's users.
  await unwrap(generalLocks().remoteOperateGeneralLockUserPassword(card, 5, '', password));
  const removeLock = () => describeOutcome(generalLocks().deleteLock(card));
  const { ERR_HTTP_SERVER_DATA_EXIST } = errorCodes;
  expect(await removeLock()).toEqual(['error', DomainType.DELETE_LOCK, ERR_HTTP_SERVER_DATA_EXIST]);
  expect(account.devices).toEqual([generalLock]);

  generalLock.synchronise();
  expect(await removeLock()).toEqual(['finish', card.lockSn]);
  generalLock.synchronise();
  expect(generalLock.people.findPhoneByAccountId(account.userId)).toBeUndefined();
});

test('executes a command once if its responses are lost, and rejects others while it is pending', async () => {
  freezeTime();
  const { generalLock, card } = await fastForward(setUp());
  const testLostResponses = async (call: string, sendCommand: () => Operation<unknown>) => {
    // Loses the responses to all three attempts of the REST client. The app then finds the pending task, and
    // reports success.
    faults(simulated.world).set(call, { cut: true, times: 3 });
    await fastForward(unwrap(sendCommand()));
    // The cloud rejects another command. The app reports a failure even without this response, because the
    // pending command may contain another name or password.
    faults(simulated.world).set(call, { nonsense: true });
    expect(await fastForward(sendCommand())).toHaveProperty('failure');
    faults(simulated.world).clear();
    expect(await fastForward(describeOutcome(sendCommand()))).toContain(
      errorCodes.ERR_HTTP_SERVER_DATA_EXIST,
    );
    generalLock.synchronise();
    // The lock has executed the command, so another attempt succeeds without changing anything.
    await fastForward(unwrap(sendCommand()));
    generalLock.synchronise();
  };
  await testLostResponses('GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER', () =>
    generalLocks().remoteAddGeneralLockUserPhoneNumber(phoneNumber, '86', card, 'Leo', password),
  );
  const { userId } = friend();
  expect(generalLock.lock.users.filter(({ name }) => decodeName(name) === 'Leo')).toHaveLength(1);
  expect(generalLock.people.findPhoneByAccountId(userId)).toBeDefined();

  await testLostResponses('GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER', () =>
    generalLocks().remoteDeleteGeneralLockUserPhoneNumber(card, { userId }, password),
  );
  expect(generalLock.people.findPhoneByAccountId(userId)).toBeUndefined();

  const { ChangePasswordFromOriginalUser } = settingType;
  await testLostResponses('GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD', () =>
    generalLocks().remoteOperateGeneralLockUserPassword(
      card,
      ChangePasswordFromOriginalUser,
      '111111',
      password,
    ),
  );
  expect(typePassword(generalLock.lock, '111111')).toBe(true);
});

test.each([
  ['adds a phone for a new user', 'GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER'],
  ['removes a phone', 'GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER'],
  ['changes the password', 'GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD'],
])('%s, and reports success if the cloud rejects only the retry', async (operation, call) => {
  freezeTime();
  const context = await fastForward(setUp());
  const { generalLock } = context;
  const runOnce = generalLock.runOnce.bind(generalLock);
  const refuse = () => {
    throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
  };
  // The cloud calls `runOnce` for each request. The first one succeeds, and the retry is rejected.
  jest.spyOn(generalLock, 'runOnce').mockImplementationOnce(runOnce).mockImplementation(refuse);
  faults(simulated.world).set(call, { cut: true, times: 1 });
  await fastForward(unwrap(operations[operation]?.send(context) ?? Promise.reject()));
  expect(generalLock.runOnce).toHaveBeenCalledTimes(2);
});

test.each(['removes a phone', 'changes the password'])(
  '%s even if the pending changes are unavailable',
  async (operation) => {
    const context = await setUp();
    faults(simulated.world).set('GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE', { status: 500 });
    await unwrap(operations[operation]?.send(context) ?? Promise.reject());
  },
);
