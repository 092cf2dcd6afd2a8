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
afterEach(clearCache);
afterEach(() => jest.useRealTimers());

/** Robin opens the sanitizer, and from there what there is to know of it. There is new firmware. */
async function open(change: (sanitizer: Sanitizer) => void, size = 2500) {
  releases(app.world).set('R-M3', createRelease('R-M3', newest, packFirmware(newest, size)));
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
  const below = openStore(detail);
  app.world.onEnd(below.close);

  const look = action((isInFront: boolean) => {
    detail.isFocused = isInFront;
  });

  const openInformation = async () => {
    look(true);
    await fastForward(when(() => detail.connection.isLive && !!deviceInfo.deviceVersions));
    look(false);
    const store = new SanitizerInfoPageStore({
      ...{ deviceInfo, deviceProfile, hasNewVersion: () => true, deviceCanUpgrade: true },
    });
    const opened = openStore(store);
    app.world.onEnd(opened.close);
    return { store, ...opened };
  };
  return { sanitizer, openInformation };
}

/** What the pop-up of this kind shows. */
function shown<Props extends object>(Popup: ComponentType<Props>): Props {
  const popups = overlayStack.overlays.map(({ content }) => content);
  const popup = popups.find((one) => isValidElement<Props>(one) && one.type === Popup);
  if (!isValidElement<Props>(popup)) {
    throw new Error(`There is no ${Popup.displayName}`);
  }
  return popup.props;
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

test('a transfer that breaks off goes on where it was, and the sanitizer has the new firmware', async () => {
  const { sanitizer, openInformation } = await open(({ accessory }) => {
    accessory.network = undefined;
  });
  const first = await openInformation();
  await fastForward(first.store.upgrade.checkForUpdate());
  const offer = shown(OfferDialog);
  expect([offer.offer.next, offer.bleUpgrade?.phase]).toEqual(['1.3.7', 'offered']);
  await fastForward(offer.onPress());
  expect(offer.bleUpgrade).toMatchObject({ phase: 'ready', isResumed: false, estimatedTime: 6 });
  sanitizer.faults = { disconnectsAt: 12 };
  await fastForward(offer.onPress());
  const broken = shown(TransferPopup);
  expect(broken.bleUpgrade.phase).toBe('failed');
  expect([first.popup(), first.toast()]).toEqual([undefined, undefined]);
  broken.onEnd();
  expect(first.steps).toEqual([['goBack']]);
  first.close();

  sanitizer.faults = {};
  // Until then it waits for more firmware, and for nothing else.
  await fastForward(pause(15_000));
  const second = await openInformation();
  await fastForward(second.store.upgrade.checkForUpdate());
  const rest = shown(OfferDialog);
  expect(rest.bleUpgrade).toMatchObject({ phase: 'ready', isResumed: true });
  await fastForward(rest.onPress());
  expect(shown(TransferPopup).bleUpgrade).toMatchObject({ phase: 'done', percent: 100 });
  await fastForward(pause(5000));
  expect(String(sanitizer.firmware)).toBe(String(newest));
});

test.each<[string, StringKey | undefined, (sanitizer: Sanitizer) => void]>([
  [
    'its battery is low',
    'sanitizerInfoPage.deviceLowPowerPopContent',
    (sanitizer) => Object.assign(sanitizer, { isCharging: false, battery: 30 }),
  ],
  [
    'the phone could not find it again',
    'common.gpsNotSupportPopContent',
    () => {
      location(app.world).on = false;
    },
  ],
  [
    'the package is damaged',
    undefined,
    () => {
      const archive = packFirmware(newest, 500);
      const made = createRelease('R-M3', newest, archive);
      releases(app.world).set('R-M3', { ...made, hash: '0'.repeat(32) });
    },
  ],
])('a sanitizer keeps the firmware that it has when %s', async (_, why, change) => {
  const { sanitizer, openInformation } = await open(({ accessory }) => {
    accessory.network = undefined;
  });
  const { store, popup } = await openInformation();
  change(sanitizer);
  await fastForward(unwrap(sanitizers().getDeviceInfo()));
  await fastForward(store.upgrade.checkForUpdate());
  const { bleUpgrade, onPress } = shown(OfferDialog);
  await fastForward(onPress());
  if (why) {
    onPress();
    await fastForward(when(() => popup()?.content === strings(why)));
  } else {
    expect(shown(TransferPopup).bleUpgrade).toBe(bleUpgrade);
    expect(bleUpgrade?.phase).toBe('failed');
  }
  expect(sanitizer.isUpgrading).toBe(false);
});

test('from afar the sanitizer fetches its firmware itself, if it is on', async () => {
  const { sanitizer, openInformation } = await open((one) => {
    one.isInRange = false;
  });
  const { store, popup, press, steps } = await openInformation();
  await fastForward(store.upgrade.checkForUpdate());
  const { offer, bleUpgrade, onPress } = shown(OfferDialog);
  expect([offer.current, offer.next, bleUpgrade]).toEqual(['1.2.0/4', '1.3.7/4', undefined]);
  const told = () => popup()?.content;
  sanitizer.power = ble.SYSTEM_STATE.POWER_OFF;
  await fastForward(onPress());
  expect(told()).toBe(strings('sanitizerInfoPage.mqttUpgradeButDeviceOffPopContent'));
  sanitizer.power = ble.SYSTEM_STATE.POWER_ON;
  await fastForward(onPress());
  expect(told()).toBe(strings('sanitizerInfoPage.mqttFirmwareUpgradePopContent'));
  press(strings('common.confirmTxt'));
  expect(steps).toEqual([['reset', ['mainPage']]]);
  await fastForward(pause(5000));
  expect(String(sanitizer.firmware)).toBe(String(newest));
});
