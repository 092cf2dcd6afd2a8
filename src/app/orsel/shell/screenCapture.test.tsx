/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { LoginPage } from '@orsel/account/signin/LoginPage';
import { InputOtherWifiPage } from '@orsel/binding/d1/InputOtherWifiPage';
import { SelectNetConfigWifiPage } from '@orsel/binding/d1/SelectNetConfigWifiPage';
import { SetUnlockPwdPage } from '@orsel/binding/d1/SetUnlockPwdPage';
import { GeneralLockResetAdminPwdTipPage } from '@orsel/binding/resetpassword/GeneralLockResetAdminPwdTipPage';
import type { ScreenProps } from '@orsel/framework/routes';
import { RevokeAccountPage } from '@orsel/home/cancellation/RevokeAccountPage';
import { GeneralLockAddLockUserPage } from '@orsel/lockusers/forms/GeneralLockAddLockUserPage';
import { GeneralLockUserPasswordPage } from '@orsel/lockusers/forms/GeneralLockUserPasswordPage';
import { GeneralLockUserPhoneNumberPage } from '@orsel/lockusers/forms/GeneralLockUserPhoneNumberPage';
import { KeyDetailPage } from '@orsel/lockusers/key/KeyDetailPage';
import { EditLockUserInfoPage } from '@orsel/lockusers/suspend/EditLockUserInfoPage';
import { LMPwdSetPage } from '@orsel/managemode/keys/password/LMPwdSetPage';
import { LMSetAdminPwdPage } from '@orsel/managemode/settings/LMSetAdminPwdPage';
import { LMWiFiListPage } from '@orsel/managemode/settings/network/LMWiFiListPage';
import { LMWiFiSetPage } from '@orsel/managemode/settings/network/LMWiFiSetPage';
import { SanitizerWiFiSetPage } from '@orsel/sanitizer/screens/wifi/SanitizerWiFiSetPage';
import { CreateTempPwdGuidePage } from '@orsel/temppassword/CreateTempPwdGuidePage';
import { TempPwdHistoryPage } from '@orsel/temppassword/TempPwdHistoryPage';
import { TempPwdResultPage } from '@orsel/temppassword/TempPwdResultPage';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { openScreen } from '@orsel/testing/openScreen';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { simulatedWorld, unreleasedResources } from '@simulator/testing';
import type { World } from '@simulator/world/World';
import { waitFor } from '@testing-library/react';
import type { ComponentType } from 'react';

const simulated = simulatedWorld();

type Prepare = (world: World) => Promise<object>;

const withoutParams: Prepare = async () => ({});

/** Signs in, and returns the route parameters for the screens that need a lock. */
const withLock: Prepare = async (world) => {
  const { card: lockInfo } = await signInWithLock(world);
  const tempPwdModel = { tempPwd: '12345678', effectiveTime: new Date(), timeLimit: '' };
  return {
    lockInfo,
    lockName: lockInfo.name,
    tempPwdModel,
    userInfo: { userName: 'Robin' },
    data: {},
    // Opens the form for deleting the user's password.
    operation: 5,
  };
};

const inManagementMode: Prepare = async (world) => {
  const { lock, lockInfo } = await enterManagementMode(world, { model: 'Z6R' });
  // Locks find weak Wi-Fi networks, such as the one used below, only from the second scan on.
  lock.hasScannedNetworks = true;
  return { lockInfo, lockUser: {} };
};

/** Screens that show a password, or on which the user enters one. */
const screens: [Screen: unknown, Prepare][] = [
  [LoginPage, withoutParams],
  [RevokeAccountPage, withoutParams],
  [SetUnlockPwdPage, withoutParams],
  [SelectNetConfigWifiPage, withoutParams],
  [InputOtherWifiPage, withoutParams],
  [SanitizerWiFiSetPage, withoutParams],
  [GeneralLockResetAdminPwdTipPage, withoutParams],
  [CreateTempPwdGuidePage, withLock],
  [TempPwdResultPage, withLock],
  [TempPwdHistoryPage, withLock],
  [KeyDetailPage, withLock],
  [EditLockUserInfoPage, withLock],
  [GeneralLockAddLockUserPage, withLock],
  [GeneralLockUserPasswordPage, withLock],
  [GeneralLockUserPhoneNumberPage, withLock],
  [LMSetAdminPwdPage, inManagementMode],
  [LMPwdSetPage, inManagementMode],
  [LMWiFiSetPage, inManagementMode],
];

/** While screenshots are blocked, the phone lists "screen without capture" as an unreleased resource. */
const expectCaptureBlocked = (isBlocked: boolean) =>
  waitFor(() => expect(unreleasedResources().includes('screen without capture')).toBe(isBlocked));

test.each(screens)('%p prevents screenshots until it closes', async (Screen, prepare) => {
  const params = await prepare(simulated.world);
  const { unmount } = openScreen(Screen as ComponentType<ScreenProps>, params);
  await expectCaptureBlocked(true);
  unmount();
  await expectCaptureBlocked(false);
});

test('the list of Wi-Fi networks prevents screenshots only while its password popup is open', async () => {
  await inManagementMode(simulated.world);
  const { press, waitForText } = openScreen(LMWiFiListPage, {});
  // A Wi-Fi network with a password
  await waitForText('梧桐里');
  await expectCaptureBlocked(false);
  await press('梧桐里');
  await expectCaptureBlocked(true);
  await press('取消');
  await expectCaptureBlocked(false);
});
