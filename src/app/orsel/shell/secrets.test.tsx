/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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

const nothing: Prepare = async () => ({});

const ofLock: Prepare = async (world) => {
  const { card: lockInfo } = await signInWithLock(world);
  const tempPwdModel = { tempPwd: '12345678', effectiveTime: new Date(), timeLimit: '' };
  return {
    lockInfo,
    lockName: lockInfo.name,
    tempPwdModel,
    userInfo: { userName: 'Robin' },
    data: {},
    operation: 5,
  };
};

const atLock: Prepare = async (world) => {
  const { lock, lockInfo } = await enterManagementMode(world, { model: 'Z6R' });
  lock.hasScannedNetworks = true;
  return { lockInfo, lockUser: {} };
};

/** Screens on which somebody can read or types what opens a door, a network or an account. */
const screens: [Screen: unknown, Prepare][] = [
  [LoginPage, nothing],
  [RevokeAccountPage, nothing],
  [SetUnlockPwdPage, nothing],
  [SelectNetConfigWifiPage, nothing],
  [InputOtherWifiPage, nothing],
  [SanitizerWiFiSetPage, nothing],
  [GeneralLockResetAdminPwdTipPage, nothing],
  [CreateTempPwdGuidePage, ofLock],
  [TempPwdResultPage, ofLock],
  [TempPwdHistoryPage, ofLock],
  [KeyDetailPage, ofLock],
  [EditLockUserInfoPage, ofLock],
  [GeneralLockAddLockUserPage, ofLock],
  [GeneralLockUserPasswordPage, ofLock],
  [GeneralLockUserPhoneNumberPage, ofLock],
  [LMSetAdminPwdPage, atLock],
  [LMPwdSetPage, atLock],
  [LMWiFiSetPage, atLock],
];

const canBeCaptured = (isSo: boolean) =>
  waitFor(() => expect(!unreleasedResources().includes('screen without capture')).toBe(isSo));

test.each(screens)(
  '%p can not be captured, and what comes after it can',
  async (Screen, prepare) => {
    const params = await prepare(simulated.world);
    const { close } = openScreen(Screen as ComponentType<ScreenProps>, params);
    await canBeCaptured(false);
    close();
    await canBeCaptured(true);
  },
);

test('a screen that asks for a password can not be captured until it has it', async () => {
  await atLock(simulated.world);
  const { press, shows } = openScreen(LMWiFiListPage, {});
  await shows('梧桐里');
  await canBeCaptured(true);
  await press('梧桐里');
  await canBeCaptured(false);
  await press('取消');
  await canBeCaptured(true);
});
