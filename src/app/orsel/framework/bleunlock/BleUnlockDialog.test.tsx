/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { setLanguage } from '@orsel/i18n/strings';
import { announceForAccessibility } from '@platform/screenReader';
import { render } from '@testing-library/react';
import { BleUnlockDialog } from './BleUnlockDialog';
import { BleUnlockStatus } from './BleUnlockStatus';

// The mock records the calls instead of reaching the screen reader, so the test can compare the
// whole list of announcements.
jest.mock('@platform/screenReader', () => ({ announceForAccessibility: jest.fn() }));

// Four renders lead to three announcements: the one that only lowers `secondsLeft` from 5 to 4
// must stay silent. That holds because the announced text is built from `HANDLE_TIME_S`, not from
// `secondsLeft`. Since `toEqual` compares the complete array, an extra announcement fails the test
// just as a missing one does.
test('announces each step and its instructions once', () => {
  setLanguage('en');
  const dialog = (status: BleUnlockStatus, secondsLeft = 5) => (
    <BleUnlockDialog
      unlock={{ status, secondsLeft, refusalCode: BleErrorCode.BLE_CURRENT_PHONE_IS_FORBIDDEN }}
      onClose={() => undefined}
      onRetry={() => undefined}
    />
  );
  const { rerender } = render(dialog(BleUnlockStatus.UNLOCKING));
  rerender(dialog(BleUnlockStatus.UNLOCKED));
  rerender(dialog(BleUnlockStatus.UNLOCKED, 4));
  rerender(dialog(BleUnlockStatus.FAILED));
  expect(jest.mocked(announceForAccessibility).mock.calls.map(([text]) => text)).toEqual([
    expect.stringMatching(/^Waiting .* sensor area/),
    expect.stringMatching(/^Unlock successful.* handle within 5 seconds/),
    expect.stringMatching(/^Unlock failed.* disabled on the lock/),
  ]);
});
