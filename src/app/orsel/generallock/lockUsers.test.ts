import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { cardFor } from '@orsel/testing/cardFor';
import { outcomeOf } from '@orsel/testing/outcomeOf';
import { reported } from '@orsel/testing/reported';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { GeneralLocalManagerController } from './GeneralLocalManagerController';

const simulated = simulatedWorld();
const controller = () => GeneralLocalManagerController.getInstance();
const setting = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
const password = '246810';

afterEach(clearCache);

async function atHome(model?: string) {
  const robin = robinAtHome(simulated.world, model);
  return { ...robin, card: await cardFor(robin.user, robin.home.deviceId) };
}

test('a phone can be given to users who have none and get none', async () => {
  const { card } = await atHome();
  const lists = async () => {
    const { notSettingPhoneUserList: free, allUserList: all } = await controller().getShareUserList(
      null,
      card,
    );
    return [free === -1 ? free : free.map(({ id }) => id), all.length];
  };
  expect(await lists()).toEqual([[0, 2], 3]);
  await reported((to) =>
    controller().remoteAddGeneralLockUserPhoneNumber(
      to,
      '13900000002',
      '86',
      card,
      '',
      password,
      2,
    ),
  );
  expect(await lists()).toEqual([[0], 4]);

  faults(simulated.world).set('GET_USER_LIST', { code: 7 });
  expect(await lists()).toEqual([-1, 0]);
});

test('the user is asked for their password only while they have one that stays', async () => {
  const { home, card } = await atHome();
  const state = () => outcomeOf((to) => controller().getPasswordState(to, card));
  const change = (kind: number) =>
    reported((to) =>
      controller().remoteOperateGeneralLockUserPassword(to, card, kind, '111111', password),
    );

  expect(await state()).toEqual([
    'finish',
    DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL,
    expect.objectContaining({ isPasswordEnabled: true, localUid: '1' }),
  ]);
  await change(setting.DeletePasswordFromOriginalUser);
  const operating = DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING;
  expect(await state()).toEqual(['error', operating, undefined]);
  home.synchronise();
  const none = DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD;
  expect(await state()).toEqual(['error', none, undefined]);
});

test('the period in which a user may unlock is there, whatever the cloud tells of it', async () => {
  const { home } = await atHome();
  const extData = '{"enabled":1,"timeType":1,"startTime":"8:5","endTime":"18:00"}';
  home.unlockPeriods.set(2, { status: 1, extData });
  const { getUnlockPeriod } = controller();
  expect(await getUnlockPeriod(home.deviceId, 2)).toMatchObject({
    status: 1,
    extData: { enabled: 1, startTime: '08:05', endTime: '18:00', repeatDays: 127 },
  });
  expect(await getUnlockPeriod(home.deviceId, 1)).toMatchObject({
    status: 2,
    extData: { enabled: 0 },
  });
});
