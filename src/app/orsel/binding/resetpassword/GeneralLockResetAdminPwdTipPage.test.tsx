/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { buildPasswordResetText } from '@simulator/devices/general/buildPasswordResetText';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { GeneralLockResetAdminPwdTipPage } from './GeneralLockResetAdminPwdTipPage';

const app = simulatedWorld();

/**
 * `changedFields` replaces fields of a valid code, so that each error case differs from the
 * working one in a single field.
 */
async function openPage(changedFields: object = {}) {
  const { account, generalLock, user } = createLockOwner(app.world);
  await signInAndLoadCard(user, generalLock.deviceId);
  // Valid for ten minutes.
  const qrData = JSON.parse(buildPasswordResetText(generalLock, account, '3141592', 10));
  // The page takes the code as JSON text, so the changed object is serialised again. The spread
  // order matters: later fields win.
  return openScreen(GeneralLockResetAdminPwdTipPage, {
    params: JSON.stringify({ ...qrData, ...changedFields }),
  });
}

test('shows the administrator the code to type on the lock', async () => {
  const { waitForText } = await openPage();
  await waitForText(strings('generalLockResetAdminPwdTipPage.validDateTip', { time: 10 }));
  // `getByText` collapses whitespace when it matches, so the exact spacing is checked on
  // `textContent`. The seven digits become 314, 159 and 2, each followed by two spaces.
  expect(screen.getByText(/314/).textContent).toBe('314  159  2  ');
});

test.each([
  // The app can't decrypt this value.
  ['resetFailedTip', { data: 'ab' }],
  ['resetFailedDeviceIsNullTip', { dId: 'another' }],
  ['resetFailedNotAdminTip', { mobile: '8613900000002' }],
] as const)('shows the error %s and goes back', async (reason, changedFields) => {
  const { waitForText, press, navigationCalls } = await openPage(changedFields);
  await waitForText(strings(`generalLockResetAdminPwdTipPage.${reason}`));
  await press(strings('common.backTxt'));
  // Compares the whole list, so a second navigation would fail the test too.
  expect(navigationCalls).toEqual([['goBack']]);
});
