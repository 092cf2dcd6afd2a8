import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { EditInfoPageStore } from './EditInfoPageStore';
import type { EditInfoParams } from './EditInfoParams';
import {
  deviceNameRules,
  invitedUserNameRules,
  lockUserNameRules,
  type NameRules,
  nicknameRules,
  validateName,
} from './nameRules';
import { EditLockUserInfoPageStore } from './suspend/EditLockUserInfoPageStore';

const textValue = 'Before';
const simulated = simulatedWorld();
afterEach(clearCache);

test.each<[string, NameRules, string | undefined]>([
  ['', nicknameRules, nicknameRules.empty],
  [' \u3000\t', deviceNameRules, deviceNameRules.empty],
  ['门'.repeat(20), deviceNameRules, undefined],
  ['门'.repeat(21), deviceNameRules, deviceNameRules.tooLong],
  ['门'.repeat(9), lockUserNameRules, lockUserNameRules.tooLong],
  [' Ann\'s "door" {1}~ ', nicknameRules, undefined],
  ['前门，（一）？。', nicknameRules, undefined],
  ['Renée', nicknameRules, nicknameRules.invalid],
  ['好！', nicknameRules, nicknameRules.invalid],
  // Emoji count as two characters.
  ['👋👋👋👋👋', lockUserNameRules, lockUserNameRules.tooLong],
  ['👋', nicknameRules, nicknameRules.invalid],
  // GBK, the encoding of locks, doesn't contain this rare character.
  ['㐀', nicknameRules, undefined],
  ['㐀', lockUserNameRules, lockUserNameRules.invalid],
  ['', invitedUserNameRules, invitedUserNameRules.empty],
  [' ', invitedUserNameRules, undefined],
])('validates the name %j', (name, rules, errorKey) => {
  expect(validateName(name, rules)).toBe(errorKey);
});

async function setUpHome() {
  const { world } = simulated;
  const { generalLock, account, user } = createLockOwner(world);
  const d1 = world.d1Lock({ password: '123456' });
  const sanitizer = world.sanitizer();
  account.addDevices(d1, sanitizer);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const d1Card = new CardDeviceInfoModel(d1.cardRow());
  const sanitizerCard = new CardDeviceInfoModel(sanitizer.cardRow(account));
  return { world, lockInfo, d1Card, sanitizerCard };
}

type CreateParams = (home: Awaited<ReturnType<typeof setUpHome>>) => EditInfoParams;

const lockUser = { lockSn: '', userName: '小美', userId: 2 };

test.each<[call: string, CreateParams]>([
  ['SET_USER_NICKNAME', () => ({ type: 'changeUserName', params: { nickName: '' }, textValue })],
  [
    'SET_LOCK_DISPLAY_NAME',
    ({ lockInfo }) => ({ type: 'changeLockName', params: lockInfo, lockInfo, textValue }),
  ],
  [
    'SET_LOCK_NICKNAME',
    ({ d1Card }) => ({ type: 'changeLockName', params: d1Card, lockInfo: d1Card, textValue }),
  ],
  [
    'SANITIZER_SET_NICK_NAME',
    ({ sanitizerCard }) => ({
      type: 'changeLockName',
      params: sanitizerCard,
      lockInfo: sanitizerCard,
      textValue,
    }),
  ],
  [
    'SET_LOCK_USER_DISPLAY_NAME',
    ({ lockInfo }) => ({ type: 'changeLockUserName', params: lockUser, lockInfo, textValue }),
  ],
  [
    'GENERAL_LOCK_UPDATE_LOCK_LOCAL_USER_NAME',
    ({ lockInfo }) => ({ type: 'changeLockLocalUserName', params: lockUser, lockInfo, textValue }),
  ],
])('saves a name with %s, and stays open after an error', async (call, createParams) => {
  const home = await setUpHome();
  const getNewValue = jest.fn();
  const store = new EditInfoPageStore({ ...createParams(home), getNewValue });
  let onGoBack = () => {};
  const goBack = jest.fn(() => onGoBack());
  const { toast, unmount } = openStore(store, { goBack });
  // An iPhone types curly quotes and long dashes.
  store.changeText('O’N—„B“');

  // An unknown error shows a general message.
  const offline = strings('editInfoPage.deviceOfflineTip');
  faults(home.world).set(call, { code: 4711, times: 1 });
  await store.save();
  expect([undefined, offline]).not.toContain(toast());

  faults(home.world).set(call, { code: errorCodes.ERR_HTTP_SERVER_DEVICE_OFFLINE, times: 1 });
  await store.save();
  expect(toast()).toBe(offline);
  expect(goBack).not.toHaveBeenCalled();

  const wentBack = new Promise<void>((resolve) => {
    onGoBack = resolve;
  });
  store.save();
  // Typing during the request doesn't change the name that is being saved.
  store.changeText('Anna');
  await wentBack;
  // The app doesn't pass on the user's own new nickname, because an event announces it.
  expect(getNewValue.mock.calls).toEqual(call === 'SET_USER_NICKNAME' ? [] : [[`O'N--"B"`]]);
  unmount();
});

test('removes a trailing space if the name would otherwise be too long', async () => {
  const { lockInfo } = await setUpHome();
  const getNewValue = jest.fn();
  const params = {
    type: 'changeLockLocalUserName',
    params: lockUser,
    lockInfo,
    textValue,
  } as const;
  const store = new EditInfoPageStore({ ...params, getNewValue });
  const { unmount } = openStore(store);
  store.changeText('Jennifer ');
  await store.save();
  expect(getNewValue).toHaveBeenCalledWith('Jennifer');
  unmount();
});

test("rejects another user's name on the lock, because remote commands identify users by name", async () => {
  const { world, lockInfo } = await setUpHome();
  // The lock hasn't added this user yet.
  await unwrap(
    generalLocks().remoteAddGeneralLockUserPhoneNumber('13900000002', '86', lockInfo, 'Ann'),
  );
  const users = await unwrap(tolvinLocks().getUserList(lockInfo));
  const userInfo = users.find(({ userName }) => userName === '小美');
  if (!userInfo) {
    throw new Error('The lock has lost a user');
  }
  const details = openStore(new EditLockUserInfoPageStore({ lockInfo, userInfo }));
  const { liveData, rename } = details.screen.store;
  rename();
  const [, , params] = details.navigationCalls[0] ?? [];
  const store = new EditInfoPageStore(params as EditInfoParams);
  const { popup, unmount } = openStore(store);
  await when(() => liveData.value !== userInfo);
  for (const takenName of ['Robin', 'Ann']) {
    store.changeText(takenName);
    await store.save();
    expect(popup()?.content).toBe(strings('generalLockAddLockUserPage.userExistTitle'));
  }
  const calls = world.events.all('call').map(({ title }) => title);
  expect(calls).not.toContain('GENERAL_LOCK_UPDATE_LOCK_LOCAL_USER_NAME');
  unmount();
  details.unmount();
});
