/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { locks } from '@orsel/foundation/constants/locks';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { SelectSetLockUserPage } from './SelectSetLockUserPage';
import { UserSelectionPurpose } from './SelectSetLockUserPageStore';

/**
 * Created once when the module loads, so both tests run in the same simulated world. Each test
 * calls `setUp`, which creates a lock owner there.
 */
const simulated = simulatedWorld();
const addUser = strings('selectSetLockUserPage.addUserTitle');

async function setUp() {
  const { generalLock, user } = createLockOwner(simulated.world);
  // The card has to be loaded first, because the user list below is requested with it.
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const users = await unwrap(generalLocks().getUserList(lockInfo));
  return { lockInfo, users };
}

test('opens the theme of the selected user', async () => {
  const { lockInfo, users } = await setUp();
  const { press, expectNavigation } = openScreen(SelectSetLockUserPage, {
    lockInfo,
    type: UserSelectionPurpose.THEME,
  });
  await press('小美');
  const userInfo = users.find(({ userName }) => userName === '小美');
  await expectNavigation('replace', 'customThemeInfoPage', { lockInfo, userInfo });
});

test('lists only users without a phone number, and adds new users unless the lock is full', async () => {
  const { lockInfo, users } = await setUp();
  // The screen doesn't list 小美, because a phone number is already being added to her.
  const { id = 0 } = users.find(({ userName }) => userName === '小美') ?? {};
  // This has to finish before the screen opens. The store reads the pending settings when it loads
  // and doesn't poll for them, so a later request wouldn't hide the row.
  await unwrap(
    generalLocks().remoteAddGeneralLockUserPhoneNumber(
      '13900000002',
      '86',
      lockInfo,
      // The nickname. Only new users need one.
      '',
      // Robin's password on the lock.
      '246810',
      id,
    ),
  );
  const open = (userList: typeof users) =>
    openScreen(SelectSetLockUserPage, { lockInfo, userList, type: UserSelectionPurpose.PHONE });

  const { waitForText, press, expectNavigation, unmount } = open(users);
  // Wait for a listed row before checking that another is missing. While the list is still
  // loading, the check below would pass without proving anything.
  await waitForText('默认用户');
  expect(screen.queryByText('小美')).toBeNull();
  await press(addUser);
  await expectNavigation('replace', 'generalLockAddLockUserPage', { lockInfo, userList: users });
  // Removes this screen before the next one opens, so that the button title doesn't match buttons
  // of two screens.
  unmount();

  const [user] = users;
  // Copies of one user with the ids 0, 1, 2 and so on, because the page uses the id as row key.
  // The length is exactly the limit, the smallest list that counts as full.
  const fullUserList = Array.from({ length: locks.LOCK_MAX_USERS }, (_, index) => ({
    ...user,
    id: index,
  }));
  // One user below the limit, the longest list with which the form for a new user still opens.
  const nearlyFullUserList = fullUserList.slice(1) as typeof users;
  const nearlyFull = open(nearlyFullUserList);
  await nearlyFull.press(addUser);
  await nearlyFull.expectNavigation('replace', 'generalLockAddLockUserPage', {
    lockInfo,
    userList: nearlyFullUserList,
  });
  nearlyFull.unmount();
  const full = open(fullUserList as typeof users);
  await full.press(addUser);
  await full.waitForText(strings('lockUserListPage.userCountLimitTitle'));
});
