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
const setting = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
const password = '246810';

afterEach(clearCache);

const atHome = (model?: string) => signInWithLock(simulated.world, model);

type AtHome = Awaited<ReturnType<typeof atHome>>;

test('a phone can be given to users who have none and get none', async () => {
  const { card } = await atHome();
  const lists = async () => {
    const { notSettingPhoneUserList: free, allUserList: all } = await unwrap(
      generalLocks().getShareUserList(card),
    );
    return [free.map(({ id }) => id), all.length];
  };
  expect(await lists()).toEqual([[0, 2], 3]);
  await unwrap(
    generalLocks().remoteAddGeneralLockUserPhoneNumber('13900000002', '86', card, '', password, 2),
  );
  expect(await lists()).toEqual([[0], 4]);
});

test('the user is asked for their password only while they have one that stays', async () => {
  const { generalLock, card } = await atHome();
  const state = () => describeOutcome(generalLocks().getPasswordState(card));
  const change = (kind: number) =>
    unwrap(generalLocks().remoteOperateGeneralLockUserPassword(card, kind, '111111', password));

  expect(await state()).toEqual([
    'finish',
    expect.objectContaining({ isPasswordEnabled: true, localUid: '1' }),
  ]);
  await change(setting.DeletePasswordFromOriginalUser);
  const operating = DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING;
  expect(await state()).toEqual(['error', operating, undefined]);
  generalLock.synchronise();
  const none = DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD;
  expect(await state()).toEqual(['error', none, undefined]);
});

test.each<[string, boolean | undefined, (robin: AtHome) => unknown]>([
  ['who has none', true, () => undefined],
  [
    'who has one',
    false,
    ({ generalLock: { people } }) => people.setPassword(people.requireUser(1), password),
  ],
  [
    'who gets one',
    false,
    ({ card }) =>
      unwrap(
        generalLocks().remoteOperateGeneralLockUserPassword(
          card,
          setting.AddPasswordToOriginalUser,
          password,
        ),
      ),
  ],
  [
    "who doesn't want to hear of it",
    false,
    ({ generalLock }) =>
      currentUserSettings().setNoShowUserNeedSetPwdPopDevice(generalLock.deviceId),
  ],
  [
    'whose lock would not hear of it',
    undefined,
    ({ generalLock }) => {
      generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
    },
  ],
])('a user %s is asked to set a password: %s', async (_, isAsked, prepare) => {
  const robin = await atHome();
  const { generalLock, card } = robin;
  generalLock.people.setPassword(generalLock.people.requireUser(1), undefined);
  await prepare(robin);
  const users = await unwrap(generalLocks().getUserList(card));
  const self = users.find(({ id }) => Number(id) === 1) as ListedUser;
  expect(await describeOutcome(generalLocks().getUserNeedSetPwd(card, self))).toEqual([
    'finish',
    isAsked,
  ]);
});

test('the period in which a user may unlock is there, whatever the cloud tells of it', async () => {
  const { generalLock } = await atHome();
  const extData = '{"enabled":1,"timeType":1,"startTime":"8:5","endTime":"18:00"}';
  generalLock.unlockPeriods.set(2, { status: 1, extData });
  const { getUnlockPeriod } = generalLocks();
  expect(await getUnlockPeriod(generalLock.deviceId, 2)).toMatchObject({
    status: 1,
    extData: { enabled: 1, startTime: '08:05', endTime: '18:00', repeatDays: 127 },
  });
  expect(await getUnlockPeriod(generalLock.deviceId, 1)).toMatchObject({
    status: 2,
    extData: { enabled: 0 },
  });
});
