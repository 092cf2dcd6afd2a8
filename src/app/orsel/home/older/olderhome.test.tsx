/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { BleUnlockPage } from './BleUnlockPage';
import { HomePage } from './HomePage';
import { batteryStep, lockUnavailableReason } from './lockTexts';
import { MineMainPage } from './MineMainPage';

const app = simulatedWorld();

/**
 * Signs in to an account with two locks. The F8 lock is added first, yet the home screen is
 * expected to start with the D1 lock.
 */
async function signInWithLocks() {
  const { world } = app;
  const [d1, f8] = [world.d1Lock({ password: '246810' }), world.lock({ knowsPhone: true })];
  const account = world.account('13800000001', { nickName: 'Robin' }).addDevices(f8, d1);
  await setCurrentUser(world.signIn(account));
  return { d1, f8 };
}

/**
 * Matches any `lockInfo` with this serial number, whatever its other fields are.
 */
const paramsFor = (lockSn: string) => ({ lockInfo: expect.objectContaining({ lockSn }) });

test('shows the selected lock, and lets the user select another one', async () => {
  const { d1, f8 } = await signInWithLocks();
  const { press, waitForText, expectNavigation, unmount } = openScreen(HomePage, {});
  await waitForText(/查看更多/);
  // The D1 lock is selected first. The screen doesn't show whether a D1 lock is online.
  expect(screen.queryByText('在线')).toBeNull();
  // `onTabPress` is static, so the tab can be pressed without rendering `BleUnlockPage`. Its
  // answer depends on the lock selected on the home screen.
  BleUnlockPage.onTabPress();
  await waitForText('当前门锁不支持蓝牙开锁');
  // The name of the selected lock opens the list of locks.
  await press(new RegExp(`^${d1.model.split('/')[0]}`));
  await press(new RegExp(`^${f8.model}`));
  await waitForText('在线');
  await press('用户');
  await expectNavigation('navigate', 'userListPage', paramsFor(f8.serial));
  await press('远程开锁');
  await expectNavigation('navigate', 'remoteUnlockPrompt', paramsFor(f8.serial));
  // The same press now leads to a different text, because the F8 lock is selected.
  BleUnlockPage.onTabPress();
  await waitForText(strings('common.bleUnlockPopContentTitle1'));
  // The first screen has to be gone before the second opens, or its own 在线 would satisfy the last
  // check.
  unmount();

  // The selection is remembered, and the lock is shown from the cache while offline.
  faults(app.world).set('GET_LOCK_LIST', { unreachable: true });
  // 在线 proves both points at once: the D1 lock would not show it, and the list can't come from the
  // cloud.
  const again = openScreen(HomePage, {});
  await again.waitForText('在线');
});

test('offers a retry if the list of locks fails to load, and a button to add a lock if the list is empty', async () => {
  const { world } = app;
  await setCurrentUser(world.signIn(world.account('13800000001')));
  // `times: 1` lets only the first request fail, so the retry gets the account's empty list and
  // the button to add a lock appears.
  faults(world).set('GET_LOCK_LIST', { code: 7, times: 1 });
  const { press, expectNavigation } = openScreen(HomePage, {});
  await press(strings('common.retryTxt'));
  await press('添加门锁');
  await expectNavigation('navigate', 'selectLock');
});

test('opens the screen for a visitor whose notification started the app, but only once', async () => {
  const { f8 } = await signInWithLocks();
  // The visit and the notice both exist before the screen opens, as they would when a notification
  // starts the app.
  visits(app.world).ring(f8.serial);
  Config.getInstance().setNoticeData({ type: '0', data: f8.serial });
  const { expectNavigation } = openScreen(HomePage, {});
  await expectNavigation('navigate', 'remoteUnlock', expect.objectContaining(paramsFor(f8.serial)));
  // A notice that stayed set would open the visitor's screen again the next time.
  expect(Config.getInstance().getNoticeData()).toBeNull();
});

test("explains why the data of a lock can't be shown, and rounds the battery level", () => {
  // For this `showType` the result depends on `online`: a long explanation for true, a short text
  // for false, and `undefined` if it isn't known.
  const unknown = { lockSn: '22', showType: locks.LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH };
  // 'A,,B' contains an empty entry, which is dropped, so exactly two phones are listed.
  expect(lockUnavailableReason({ ...unknown, online: true, mobiles: 'A,,B' })).toMatch(
    /：\n \n\* A\n\* B$/,
  );
  // Without `mobiles` the list of phones is left out, and the text ends with the second reason.
  expect(lockUnavailableReason({ ...unknown, online: true })).toMatch(/授权$/);
  expect(lockUnavailableReason({ ...unknown, online: false })).toBe('门锁暂未联网');
  expect(lockUnavailableReason(unknown)).toBeUndefined();
  // 5.5 gives ceil(0.05) * 10 = 10, 95 gives ceil(9) * 10 = 90 and 96 gives ceil(9.1) * 10 = 100.
  // 120 would give 120 and is capped at 100. NaN is falsy and -1 isn't above 0, so both give 0.
  expect([-1, 0, 5, 5.5, 15, 95, 96, 120, Number.NaN].map(batteryStep)).toEqual([
    0, 0, 5, 10, 10, 90, 100, 100, 0,
  ]);
});

test('validates the input, and generates a one-time password', async () => {
  const { typeText, press, waitForText } = openScreen(BleUnlockPage, {});
  // Both inputs start out invalid. The algorithm is reported first, so the error about the length
  // only appears once the algorithm has been corrected.
  await typeText('SHA384', '加密方式');
  await typeText('5', '密码位数(6-8)');
  await press('生成临时密码');
  await waitForText('加密算法输入错误');
  // Lower case is accepted for the name of the algorithm.
  await typeText('md5', '加密方式');
  await press('生成临时密码');
  await waitForText('密码位数输入错误');
  await typeText('8', '密码位数(6-8)');
  await press('生成临时密码');
  // The password has as many digits as the length entered last.
  await waitForText(/^OTP密码:\d{8}$/);
});

test('tells the about screen that there is no app update', async () => {
  await signInWithLocks();
  const { waitForText, press, expectNavigation } = openScreen(MineMainPage, {});
  // The account's number 13800000001 is shown with its middle four digits masked.
  await waitForText('138****0001');
  await press('关于Tolvin');
  await expectNavigation('navigate', 'aboutUs', { hasNewVersion: false });
});
