/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { fetchConnectivity } from '@platform/connectivity';
import { raiseAlarm } from '@simulator/devices/general/atDoor';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { GeneralLockDeviceDynamicPage } from './GeneralLockDeviceDynamicPage';

const simulated = simulatedWorld();

test('the very first pictures stand upright, as the lock is mounted', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  raiseAlarm(generalLock, 11);
  globalSettingDao.setDeviceConfigInfo(generalLock.deviceId, { snapRotation: 90 });
  const { press } = openScreen(GeneralLockDeviceDynamicPage, { lockInfo });
  await press(strings('lockDynamicPage.warningRecordTitle'));
  const name = strings('lockDynamicPage.warningRecordSomeoneStayOutTitle');
  const [picture] = await screen.findAllByRole('button', { name });
  expect(picture?.innerHTML).toContain('rotate(90deg)');
});

test('a picture that the phone lost with its network comes back with it', async () => {
  const { phone } = simulated.world;
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const { press } = openScreen(GeneralLockDeviceDynamicPage, { lockInfo });
  await press(strings('lockDynamicPage.warningRecordTitle'));
  // It has no video, whose first picture could stand in for its own.
  const name = strings('lockDynamicPage.warningRecordSmartLockPryingTitle');
  const row = await screen.findByRole('button', { name });
  const drawn = () => row.querySelector('img');
  await waitFor(() => expect(drawn()).not.toBeNull());
  phone.online = false;
  fireEvent.error(drawn() ?? document.body);
  await waitFor(() => expect(drawn()).toBeNull());
  // Who has lost the picture has asked for the network before.
  await fetchConnectivity();
  phone.online = true;
  await waitFor(() => expect(drawn()).not.toBeNull());
});
