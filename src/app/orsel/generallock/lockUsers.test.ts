import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { ownSettings } from '@orsel/foundation/storage/currentUserSettings';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { outcomeOf } from '@orsel/testing/describeOutcome';
import { robinsLock } from '@orsel/testing/signInWithLock';
import { reported } from '@orsel/testing/unwrap';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from './GeneralLocalManagerController';

const simulated = simulatedWorld();
const setting = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
const password = '246810';

afterEach(clearCache);

const atHome = (model?: string) => robinsLock(simulated.world, model);

type AtHome = Awaited<ReturnType<typeof atHome>>;

test('a phone can be given to users who have none and get none', async () => {
  const { card } = await atHome();
  const lists = async () => {
    const { notSettingPhoneUserList: free, allUserList: all } = await reported(
      generalLocks().getShareUserList(card),
    );
    return [free.map(({ id }) => id), all.length];
  };
  expect(await lists()).toEqual([[0, 2], 3]);
  await reported(
    generalLocks().remoteAddGeneralLockUserPhoneNumber('13900000002', '86', card, '', password, 2),
  );
  expect(await lists()).toEqual([[0], 4]);
});

test('the user is asked for their password only while they have one that stays', async () => {
  const { home, card } = await atHome();
  const state = () => outcomeOf(generalLocks().getPasswordState(card));
  const change = (kind: number) =>
    reported(generalLocks().remoteOperateGeneralLockUserPassword(card, kind, '111111', password));

  expect(await state()).toEqual([
    'finish',
    expect.objectContaining({ isPasswordEnabled: true, localUid: '1' }),
  ]);
  await change(setting.DeletePasswordFromOriginalUser);
  const operating = DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING;
  expect(await state()).toEqual(['error', operating, undefined]);
  home.synchronise();
  const none = DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD;
  expect(await state()).toEqual(['error', none, undefined]);
});

test.each<[string, boolean | undefined, (robin: AtHome) => unknown]>([
  ['who has none', true, () => undefined],
  [
    'who has one',
    false,
    ({ home: { people } }) => people.setPassword(people.userWithId(1), password),
  ],
  [
    'who gets one',
    false,
    ({ card }) =>
      reported(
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
    ({ home }) => ownSettings().setNoShowUserNeedSetPwdPopDevice(home.deviceId),
  ],
  [
    'whose lock would not hear of it',
    undefined,
    ({ home }) => {
      home.status = { ...home.status, online: 0, onlineV2: 0 };
    },
  ],
])('a user %s is asked to set a password: %s', async (_, isAsked, prepare) => {
  const robin = await atHome();
  const { home, card } = robin;
  home.people.setPassword(home.people.userWithId(1), undefined);
  await prepare(robin);
  const users = await reported(generalLocks().getUserList(card));
  const self = users.find(({ id }) => Number(id) === 1) as ListedUser;
  expect(await outcomeOf(generalLocks().getUserNeedSetPwd(card, self))).toEqual([
    'finish',
    isAsked,
  ]);
});

test('the period in which a user may unlock is there, whatever the cloud tells of it', async () => {
  const { home } = await atHome();
  const extData = '{"enabled":1,"timeType":1,"startTime":"8:5","endTime":"18:00"}';
  home.unlockPeriods.set(2, { status: 1, extData });
  const { getUnlockPeriod } = generalLocks();
  expect(await getUnlockPeriod(home.deviceId, 2)).toMatchObject({
    status: 1,
    extData: { enabled: 1, startTime: '08:05', endTime: '18:00', repeatDays: 127 },
  });
  expect(await getUnlockPeriod(home.deviceId, 1)).toMatchObject({
    status: 2,
    extData: { enabled: 0 },
  });
});
