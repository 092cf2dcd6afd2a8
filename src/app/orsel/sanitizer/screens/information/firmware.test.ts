import { clearCache } from '@orsel/foundation/session/clearCache';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { holdTime, quickly } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { robinsSanitizer } from '@orsel/testing/signInWithSanitizer';
import { reported } from '@orsel/testing/unwrap';
import { release, releases } from '@simulator/cloud/firmwareReleases';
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
  releases(app.world).set('R-M3', release('R-M3', newest, packFirmware(newest, size)));
  const sanitizer = app.world.sanitizer();
  change(sanitizer);
  const { card: deviceInfo, profile: deviceProfile } = await robinsSanitizer(app.world, sanitizer);
  if (!deviceProfile) {
    throw new Error('The sanitizer has no profile');
  }
  holdTime();
  const detail = new SanitizerDetailPageStore(deviceInfo, deviceProfile);
  const below = openStore(detail);
  app.world.whenItEnds(below.close);

  const look = action((isInFront: boolean) => {
    detail.isInFront = isInFront;
  });

  const openInformation = async () => {
    look(true);
    await quickly(when(() => detail.connection.isLive && !!deviceInfo.deviceVersions));
    look(false);
    const store = new SanitizerInfoPageStore({
      ...{ deviceInfo, deviceProfile, hasNewVersion: () => true, deviceCanUpgrade: true },
    });
    const opened = openStore(store);
    app.world.whenItEnds(opened.close);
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
  await quickly(first.store.upgrade.find());
  const offer = shown(OfferDialog);
  expect([offer.offer.next, offer.nearby?.phase]).toEqual(['1.3.7', 'offered']);
  await quickly(offer.onPress());
  expect(offer.nearby).toMatchObject({ phase: 'ready', isBegun: false, estimatedTime: 6 });
  sanitizer.tricks = { breaksAt: 12 };
  await quickly(offer.onPress());
  const broken = shown(TransferPopup);
  expect(broken.nearby.phase).toBe('failed');
  expect([first.popup(), first.toast()]).toEqual([undefined, undefined]);
  broken.onEnd();
  expect(first.steps).toEqual([['goBack']]);
  first.close();

  sanitizer.tricks = {};
  // Until then it waits for more firmware, and for nothing else.
  await quickly(pause(15_000));
  const second = await openInformation();
  await quickly(second.store.upgrade.find());
  const rest = shown(OfferDialog);
  expect(rest.nearby).toMatchObject({ phase: 'ready', isBegun: true });
  await quickly(rest.onPress());
  expect(shown(TransferPopup).nearby).toMatchObject({ phase: 'done', percent: 100 });
  await quickly(pause(5000));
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
      const made = release('R-M3', newest, archive);
      releases(app.world).set('R-M3', { ...made, hash: '0'.repeat(32) });
    },
  ],
])('a sanitizer keeps the firmware that it has when %s', async (_, why, change) => {
  const { sanitizer, openInformation } = await open(({ accessory }) => {
    accessory.network = undefined;
  });
  const { store, popup } = await openInformation();
  change(sanitizer);
  await quickly(reported(sanitizers().getDeviceInfo()));
  await quickly(store.upgrade.find());
  const { nearby, onPress } = shown(OfferDialog);
  await quickly(onPress());
  if (why) {
    onPress();
    await quickly(when(() => popup()?.content === strings(why)));
  } else {
    expect(shown(TransferPopup).nearby).toBe(nearby);
    expect(nearby?.phase).toBe('failed');
  }
  expect(sanitizer.isUpgrading).toBe(false);
});

test('from afar the sanitizer fetches its firmware itself, if it is on', async () => {
  const { sanitizer, openInformation } = await open((one) => {
    one.isNear = false;
  });
  const { store, popup, press, steps } = await openInformation();
  await quickly(store.upgrade.find());
  const { offer, nearby, onPress } = shown(OfferDialog);
  expect([offer.current, offer.next, nearby]).toEqual(['1.2.0/4', '1.3.7/4', undefined]);
  const told = () => popup()?.content;
  sanitizer.power = ble.SYSTEM_STATE.POWER_OFF;
  await quickly(onPress());
  expect(told()).toBe(strings('sanitizerInfoPage.mqttUpgradeButDeviceOffPopContent'));
  sanitizer.power = ble.SYSTEM_STATE.POWER_ON;
  await quickly(onPress());
  expect(told()).toBe(strings('sanitizerInfoPage.mqttFirmwareUpgradePopContent'));
  press(strings('common.confirmTxt'));
  expect(steps).toEqual([['reset', ['mainPage']]]);
  await quickly(pause(5000));
  expect(String(sanitizer.firmware)).toBe(String(newest));
});
