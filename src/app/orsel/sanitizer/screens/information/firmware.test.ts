import { clearCache } from '@orsel/foundation/session/clearCache';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { createRelease, releases } from '@simulator/cloud/firmwareReleases';
import { packFirmware } from '@simulator/devices/sanitizer/firmwarePackage';
import type { Sanitizer } from '@simulator/devices/sanitizer/Sanitizer';
import { location } from '@simulator/phone/location';
import { simulatedWorld } from '@simulator/testing';
import { action, when } from 'mobx';
import { type ComponentType, isValidElement } from 'react';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SanitizerDetailPageStore } from '../detail/SanitizerDetailPageStore';
import { OfferDialog } from './OfferDialog';
import { SanitizerInfoPageStore } from './SanitizerInfoPageStore';
import { TransferPopup } from './TransferPopup';

const app = simulatedWorld();
const newest = [1, 3, 7] as const;
const FIRMWARE_SIZE = 2500;
afterEach(clearCache);
afterEach(() => jest.useRealTimers());

/** Opens the detail screen. `openInformation` opens the information screen on top of it. */
async function open(change: (sanitizer: Sanitizer) => void) {
  releases(app.world).set(
    'R-M3',
    createRelease('R-M3', newest, packFirmware(newest, FIRMWARE_SIZE)),
  );
  const sanitizer = app.world.sanitizer();
  change(sanitizer);
  const { card: deviceInfo, profile: deviceProfile } = await signInWithSanitizer(
    app.world,
    sanitizer,
  );
  if (!deviceProfile) {
    throw new Error('The sanitizer has no profile');
  }
  freezeTime();
  const detail = new SanitizerDetailPageStore(deviceInfo, deviceProfile);
  const openedDetail = openStore(detail);
  app.world.onEnd(openedDetail.unmount);

  const setDetailFocused = action((isFocused: boolean) => {
    detail.isFocused = isFocused;
  });

  const openInformation = async () => {
    setDetailFocused(true);
    await fastForward(when(() => detail.connection.isLive && !!deviceInfo.deviceVersions));
    setDetailFocused(false);
    const store = new SanitizerInfoPageStore({
      deviceInfo,
      deviceProfile,
      hasNewVersion: () => true,
      deviceCanUpgrade: true,
    });
    const opened = openStore(store);
    app.world.onEnd(opened.unmount);
    return { store, ...opened };
  };
  return { sanitizer, openInformation };
}

function propsOfPopup<Props extends object>(Popup: ComponentType<Props>): Props {
  const popups = overlayStack.overlays.map(({ content }) => content);
  const popup = popups.find((one) => isValidElement<Props>(one) && one.type === Popup);
  if (!isValidElement<Props>(popup)) {
    throw new Error(`There is no ${Popup.displayName}`);
  }
  return popup.props;
}

const delay = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

test('resumes an interrupted transfer and installs the firmware', async () => {
  const { sanitizer, openInformation } = await open(({ accessory }) => {
    // Without a network, the phone has to send the firmware over Bluetooth.
    accessory.network = undefined;
  });
  const first = await openInformation();
  await fastForward(first.store.upgrade.checkForUpdate());
  const offer = propsOfPopup(OfferDialog);
  expect([offer.offer.next, offer.bleUpgrade?.phase]).toEqual(['1.3.7', 'offered']);
  await fastForward(offer.onPress());
  expect(offer.bleUpgrade).toMatchObject({ phase: 'ready', isResumed: false, estimatedTime: 6 });
  // Disconnects in the middle of the transfer.
  sanitizer.faults = { commandsUntilDisconnect: 12 };
  await fastForward(offer.onPress());
  const failedTransfer = propsOfPopup(TransferPopup);
  expect(failedTransfer.bleUpgrade.phase).toBe('failed');
  expect([first.popup(), first.toast()]).toEqual([undefined, undefined]);
  failedTransfer.onEnd();
  expect(first.navigationCalls).toEqual([['goBack']]);
  first.unmount();

  sanitizer.faults = {};
  // Waits until the sanitizer leaves upgrade mode, in which it accepts only firmware.
  await fastForward(delay(15_000));
  const second = await openInformation();
  await fastForward(second.store.upgrade.checkForUpdate());
  const secondOffer = propsOfPopup(OfferDialog);
  expect(secondOffer.bleUpgrade).toMatchObject({ phase: 'ready', isResumed: true });
  await fastForward(secondOffer.onPress());
  expect(propsOfPopup(TransferPopup).bleUpgrade).toMatchObject({ phase: 'done', percent: 100 });
  await fastForward(delay(5000));
  expect(String(sanitizer.firmware)).toBe(String(newest));
});

test.each<[string, StringKey | undefined, (sanitizer: Sanitizer) => void]>([
  [
    'its battery is low',
    'sanitizerInfoPage.deviceLowPowerPopContent',
    (sanitizer) => Object.assign(sanitizer, { isCharging: false, battery: 30 }),
  ],
  [
    // The phone has to find the sanitizer again after its restart, which requires the location service.
    'the location service is off',
    'common.gpsNotSupportPopContent',
    () => {
      location(app.world).on = false;
    },
  ],
  [
    'the package is damaged',
    // `TransferPopup` shows this error.
    undefined,
    () => {
      const archive = packFirmware(newest, 500);
      const release = createRelease('R-M3', newest, archive);
      releases(app.world).set('R-M3', { ...release, hash: '0'.repeat(32) });
    },
  ],
])('does not update the sanitizer if %s', async (_, textKey, change) => {
  const { sanitizer, openInformation } = await open(({ accessory }) => {
    accessory.network = undefined;
  });
  const { store, popup } = await openInformation();
  change(sanitizer);
  await fastForward(unwrap(sanitizers().getDeviceInfo()));
  await fastForward(store.upgrade.checkForUpdate());
  const { bleUpgrade, onPress } = propsOfPopup(OfferDialog);
  await fastForward(onPress());
  if (textKey) {
    // The first press has downloaded the package, the second one starts the transfer.
    onPress();
    await fastForward(when(() => popup()?.content === strings(textKey)));
  } else {
    expect(propsOfPopup(TransferPopup).bleUpgrade).toBe(bleUpgrade);
    expect(bleUpgrade?.phase).toBe('failed');
  }
  expect(sanitizer.isUpgrading).toBe(false);
});

test('lets a remote sanitizer download its firmware, but only if the sanitizer is turned on', async () => {
  const { sanitizer, openInformation } = await open((simulatedSanitizer) => {
    simulatedSanitizer.isInRange = false;
  });
  const { store, popup, pressPopupButton, navigationCalls } = await openInformation();
  await fastForward(store.upgrade.checkForUpdate());
  const { offer, bleUpgrade, onPress } = propsOfPopup(OfferDialog);
  // The number after the slash is the build number of the accessory's firmware.
  expect([offer.current, offer.next, bleUpgrade]).toEqual(['1.2.0/4', '1.3.7/4', undefined]);
  const popupText = () => popup()?.content;
  sanitizer.power = ble.SYSTEM_STATE.POWER_OFF;
  await fastForward(onPress());
  expect(popupText()).toBe(strings('sanitizerInfoPage.mqttUpgradeButDeviceOffPopContent'));
  sanitizer.power = ble.SYSTEM_STATE.POWER_ON;
  await fastForward(onPress());
  expect(popupText()).toBe(strings('sanitizerInfoPage.mqttFirmwareUpgradePopContent'));
  pressPopupButton(strings('common.confirmTxt'));
  expect(navigationCalls).toEqual([['reset', ['mainPage']]]);
  await fastForward(delay(5000));
  expect(String(sanitizer.firmware)).toBe(String(newest));
});
