/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { fetchConnectivity } from '@platform/connectivity';
import { raiseAlarm } from '@simulator/devices/general/atDoor';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { GeneralLockDeviceDynamicPage } from './GeneralLockDeviceDynamicPage';

const simulated = simulatedWorld();

test('rotates pictures from their first render on, by the angle in the cached configuration', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  // 11: somebody lingers at the door. This alarm has a picture.
  raiseAlarm(generalLock, 11);
  globalSettingDao.setDeviceConfigInfo(generalLock.deviceId, { snapRotation: 90 });
  const { press } = openScreen(GeneralLockDeviceDynamicPage, { lockInfo });
  await press(strings('lockDynamicPage.warningRecordTitle'));
  const name = strings('lockDynamicPage.warningRecordSomeoneStayOutTitle');
  const [picture] = await screen.findAllByRole('button', { name });
  expect(picture?.innerHTML).toContain('rotate(90deg)');
});

test('tries twice to load a picture, and again when the network returns', async () => {
  const { phone } = simulated.world;
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const { press } = openScreen(GeneralLockDeviceDynamicPage, { lockInfo });
  await press(strings('lockDynamicPage.warningRecordTitle'));
  // An alarm without a video. Otherwise the video's first frame would replace the missing picture.
  const name = strings('lockDynamicPage.warningRecordSmartLockPryingTitle');
  const row = await screen.findByRole('button', { name });
  const image = () => row.querySelector('img');
  const waitForImage = () => waitFor(() => expect(image()).not.toBeNull());
  const fail = async () => {
    fireEvent.error(image() ?? document.body);
    await waitFor(() => expect(image()).toBeNull());
  };
  await waitForImage();
  phone.online = false;
  await fail();
  await waitForImage();
  await fail();
  // Waits until the app knows that it is offline.
  await fetchConnectivity();
  phone.online = true;
  await waitForImage();
});

test('shows an icon for a picture that the cloud no longer has', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const { press } = openScreen(GeneralLockDeviceDynamicPage, { lockInfo });
  await press(strings('lockDynamicPage.captureRecordTitle'));
  const name = strings('lockDynamicPage.snapRecordSomeoneRingTitle');
  const records = await screen.findAllByRole('button', { name });
  // The picture of the oldest record has expired.
  await waitFor(() =>
    expect(records.map((record) => record.querySelector('img') !== null)).toEqual([
      true,
      true,
      true,
      false,
    ]),
  );
});
