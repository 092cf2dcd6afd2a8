import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openStore } from '@orsel/testing/openStore';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { EditInfoPageStore } from './EditInfoPageStore';
import type { EditInfoParams } from './EditInfoParams';
import {
  deviceNameRules,
  lockUserNameRules,
  type NameRules,
  newLockUserNameRules,
  nicknameRules,
  validateName,
} from './nameRules';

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
  ['👋👋👋👋👋', lockUserNameRules, lockUserNameRules.tooLong],
  ['👋', nicknameRules, nicknameRules.invalid],
  ['㐀', nicknameRules, undefined],
  ['㐀', lockUserNameRules, lockUserNameRules.invalid],
  ['', newLockUserNameRules, newLockUserNameRules.empty],
  [' ', newLockUserNameRules, undefined],
])('what the user hears about the name %j', (name, rules, complaint) => {
  expect(validateName(name, rules)).toBe(complaint);
});

/** Robin's General lock, an older one, and a sanitizer. */
async function atHome() {
  const { world } = simulated;
  const { generalLock, account, user } = createLockOwner(world);
  const d1 = world.d1Lock({ password: '123456' });
  const sanitizer = world.sanitizer();
  account.addDevices(d1, sanitizer);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const older = new CardDeviceInfoModel(d1.cardRow());
  const air = new CardDeviceInfoModel(sanitizer.cardRow(account));
  return { world, lockInfo, older, air };
}

type Subject = (home: Awaited<ReturnType<typeof atHome>>) => EditInfoParams;

const user = { lockSn: '', userName: '小美', userId: 2 };

test.each<[call: string, Subject]>([
  ['SET_USER_NICKNAME', () => ({ type: 'changeUserName', params: { nickName: '' }, textValue })],
  [
    'SET_LOCK_DISPLAY_NAME',
    ({ lockInfo }) => ({ type: 'changeLockName', params: lockInfo, lockInfo, textValue }),
  ],
  [
    'SET_LOCK_NICKNAME',
    ({ older }) => ({ type: 'changeLockName', params: older, lockInfo: older, textValue }),
  ],
  [
    'SANITIZER_SET_NICK_NAME',
    ({ air }) => ({ type: 'changeLockName', params: air, lockInfo: air, textValue }),
  ],
  [
    'SET_LOCK_USER_DISPLAY_NAME',
    ({ lockInfo }) => ({ type: 'changeLockUserName', params: user, lockInfo, textValue }),
  ],
  [
    'GENERAL_LOCK_UPDATE_LOCK_LOCAL_USER_NAME',
    ({ lockInfo }) => ({ type: 'changeLockLocalUserName', params: user, lockInfo, textValue }),
  ],
])('by %s a new name is saved, or stays to be tried again', async (call, subject) => {
  const home = await atHome();
  const getNewValue = jest.fn();
  const store = new EditInfoPageStore({ ...subject(home), getNewValue });
  let leave = () => {};
  const goBack = jest.fn(() => leave());
  const { toast, close } = openStore(store, { goBack });
  // As an iPhone writes it.
  store.changeText('O’N—„B“');

  // Whatever the cloud has against it, whoever has pressed hears of it.
  const offline = strings('editInfoPage.deviceOfflineTip');
  faults(home.world).set(call, { code: 4711, times: 1 });
  await store.save();
  expect([undefined, offline]).not.toContain(toast());

  faults(home.world).set(call, { code: errorCodes.ERR_HTTP_SERVER_DEVICE_OFFLINE, times: 1 });
  await store.save();
  expect(toast()).toBe(offline);
  expect(goBack).not.toHaveBeenCalled();

  const hasLeft = new Promise<void>((resolve) => {
    leave = resolve;
  });
  store.save();
  store.changeText('Anna');
  await hasLeft;
  expect(getNewValue.mock.calls).toEqual(call === 'SET_USER_NICKNAME' ? [] : [[`O'N--"B"`]]);
  close();
});

test('a name of full length is saved without the blank that the phone has put behind it', async () => {
  const { lockInfo } = await atHome();
  const getNewValue = jest.fn();
  const naming = { type: 'changeLockLocalUserName', params: user, lockInfo, textValue } as const;
  const store = new EditInfoPageStore({ ...naming, getNewValue });
  const { close } = openStore(store);
  store.changeText('Jennifer ');
  await store.save();
  expect(getNewValue).toHaveBeenCalledWith('Jennifer');
  close();
});
