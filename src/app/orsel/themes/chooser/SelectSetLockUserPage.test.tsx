/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { locks } from '@orsel/foundation/constants/locks';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { unwrap } from '@orsel/testing/unwrap';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { SelectSetLockUserPage } from './SelectSetLockUserPage';

const simulated = simulatedWorld();
const addUser = strings('selectSetLockUserPage.addUserTitle');

async function atHome() {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const users = await unwrap(generalLocks().getUserList(lockInfo));
  return { lockInfo, users };
}

test('a theme is for one of all users', async () => {
  const { lockInfo, users } = await atHome();
  const { press, leads } = openScreen(SelectSetLockUserPage, { lockInfo, type: 0 });
  await press('小美');
  const userInfo = users.find(({ userName }) => userName === '小美');
  await leads('replace', 'customThemeInfoPage', { lockInfo, userInfo });
});

test('a phone is for who has none and gets none, or for somebody new while there is room', async () => {
  const { lockInfo, users } = await atHome();
  const { id = 0 } = users.find(({ userName }) => userName === '小美') ?? {};
  await unwrap(
    generalLocks().remoteAddGeneralLockUserPhoneNumber(
      '13900000002',
      '86',
      lockInfo,
      '',
      '246810',
      id,
    ),
  );
  const open = (userList: typeof users) =>
    openScreen(SelectSetLockUserPage, { lockInfo, userList, type: 3 });

  const { shows, press, leads, close } = open(users);
  await shows('默认用户');
  expect(screen.queryByText('小美')).toBeNull();
  await press(addUser);
  await leads('replace', 'generalLockAddLockUserPage', { lockInfo, userList: users });
  close();

  const [user] = users;
  const crowd = Array.from({ length: locks.LOCK_MAX_USERS }, (_, place) => ({
    ...user,
    id: place,
  }));
  const oneLess = crowd.slice(1) as typeof users;
  const nearlyFull = open(oneLess);
  await nearlyFull.press(addUser);
  await nearlyFull.leads('replace', 'generalLockAddLockUserPage', { lockInfo, userList: oneLess });
  nearlyFull.close();
  const full = open(crowd as typeof users);
  await full.press(addUser);
  await full.shows(strings('lockUserListPage.userCountLimitTitle'));
});
