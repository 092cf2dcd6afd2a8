import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from './GeneralLocalManagerController';

const simulated = simulatedWorld();
const settingType = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
const password = '246810';

afterEach(clearCache);

const setUp = (model?: string) => signInWithLock(simulated.world, model);

type TestContext = Awaited<ReturnType<typeof setUp>>;

test('lists the users without a phone, except those who are about to get one', async () => {
  const { card } = await setUp();
  const lists = async () => {
    const { notSettingPhoneUserList: withoutPhone, allUserList: all } = await unwrap(
      generalLocks().getShareUserList(card),
    );
    return [withoutPhone.map(({ id }) => id), all.length];
  };
  // The lock has the users 0, 1 and 2. Only user 1 has a phone.
  expect(await lists()).toEqual([[0, 2], 3]);
  await unwrap(
    generalLocks().remoteAddGeneralLockUserPhoneNumber('13900000002', '86', card, '', password, 2),
  );
  // The list of all users also contains the pending phone of user 2.
  expect(await lists()).toEqual([[0], 4]);
});

test('reports that the password is missing or being changed', async () => {
  const { generalLock, card } = await setUp();
  const state = () => describeOutcome(generalLocks().getPasswordState(card));
  const change = (kind: number) =>
    unwrap(generalLocks().remoteOperateGeneralLockUserPassword(card, kind, '111111', password));

  expect(await state()).toEqual([
    'finish',
    expect.objectContaining({ isPasswordEnabled: true, localUid: '1' }),
  ]);
  await change(settingType.DeletePasswordFromOriginalUser);
  const operating = DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING;
  expect(await state()).toEqual(['error', operating, undefined]);
  generalLock.synchronise();
  const none = DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD;
  expect(await state()).toEqual(['error', none, undefined]);
});

test.each<[string, boolean | undefined, (context: TestContext) => unknown]>([
  ['without a password', true, () => undefined],
  [
    'with a password',
    false,
    ({ generalLock: { people } }) => people.setPassword(people.requireUser(1), password),
  ],
  [
    'whose password is being added',
    false,
    ({ card }) =>
      unwrap(
        generalLocks().remoteOperateGeneralLockUserPassword(
          card,
          settingType.AddPasswordToOriginalUser,
          password,
        ),
      ),
  ],
  [
    'who has dismissed the prompt',
    false,
    ({ generalLock }) =>
      currentUserSettings().setNoShowUserNeedSetPwdPopDevice(generalLock.deviceId),
  ],
  [
    'whose lock is offline',
    undefined,
    ({ generalLock }) => {
      generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
    },
  ],
])(
  'decides whether to prompt a user %s to set a password: %s',
  async (_, shouldPrompt, prepare) => {
    const context = await setUp();
    const { generalLock, card } = context;
    generalLock.people.setPassword(generalLock.people.requireUser(1), undefined);
    await prepare(context);
    const users = await unwrap(generalLocks().getUserList(card));
    const self = users.find(({ id }) => Number(id) === 1) as ListedUser;
    expect(await describeOutcome(generalLocks().getUserNeedSetPwd(card, self))).toEqual([
      'finish',
      shouldPrompt,
    ]);
  },
);

test('returns a complete unlock period even if the cloud sends only a part of it', async () => {
  const { generalLock } = await setUp();
  const extData = '{"enabled":1,"timeType":1,"startTime":"8:5","endTime":"18:00"}';
  generalLock.unlockPeriods.set(2, { status: 1, extData });
  const { getUnlockPeriod } = generalLocks();
  // `repeatDays` 127: every day. `status` 2: no unlock period.
  expect(await getUnlockPeriod(generalLock.deviceId, 2)).toMatchObject({
    status: 1,
    extData: { enabled: 1, startTime: '08:05', endTime: '18:00', repeatDays: 127 },
  });
  expect(await getUnlockPeriod(generalLock.deviceId, 1)).toMatchObject({
    status: 2,
    extData: { enabled: 0 },
  });
});
