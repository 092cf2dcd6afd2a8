/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { renameDevice } from '@orsel/framework/devices/renameDevice';
import { setLanguage, strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { act } from '@testing-library/react';
import { observable, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { FirmwareUpdate } from '../../logic/firmware/findUpdates';
import { DataReader } from '../../logic/protocol/DataReader';
import { readVersions } from '../../logic/records/SanitizerVersions';
import { createBleOffer, createCloudOffer } from './firmwareOffer';
import { informationRows } from './informationRows';
import { SanitizerInfoPage } from './SanitizerInfoPage';

const app = simulatedWorld();

// All steps share one sign-in, so their order matters: the deletion comes last because it removes
// the sanitizer that the earlier steps use.
test('shows new firmware, renames the sanitizer and deletes it', async () => {
  const { card: deviceInfo, profile, sanitizer, account } = await signInWithSanitizer(app.world);
  const deviceProfile = profile ?? {};
  // An observable box, so that the open screen can react when the value changes later. After a
  // change to a plain variable, nothing would tell the screen to render again.
  const isOutdated = observable.box(false);
  const { press, waitForText, navigationCalls } = openScreen(SanitizerInfoPage, {
    deviceInfo,
    deviceProfile,
    hasNewVersion: () => isOutdated.get(),
    deviceCanUpgrade: true,
  });
  const serial = strings('sanitizerInfoPage.SNItemTitle');
  // The pattern is anchored only at the start, so it matches whatever value follows the title in
  // the label of the row.
  await press(new RegExp(`^${serial}`));
  await waitForText(strings('sanitizerInfoPage.itemCopySuccessMsg', { title: serial }));
  const { text } = await app.world.events.next('clipboard');
  expect(text).toBe('123456782');
  // The check for new firmware finishes while the screen is open.
  act(() => runInAction(() => isOutdated.set(true)));
  await waitForText(strings('sanitizerInfoPage.firmwareHasNewVersionItemSubtitle'));

  await press(new RegExp(`^${strings('sanitizerInfoPage.deviceNameItemTitle')}`));
  // A recorded call is an array: index 0 is the kind of navigation, such as `push`, and index 1 is
  // the name of the screen.
  expect(navigationCalls.at(-1)?.[1]).toBe('editInfo');
  // The edit screen is not rendered here, so the test renames the device directly. The screen that
  // is already open must then show the new name.
  await unwrap(renameDevice(deviceInfo, 'Kitchen air'));
  await waitForText('Kitchen air');

  // Error 9 has no message of its own.
  faults(app.world).set('SANITIZER_UNBIND', { code: 9, times: 1 });
  const deleteSanitizer = async () => {
    await press(strings('sanitizerInfoPage.deleteDeviceButtonTitle'));
    await press(strings('common.confirmTxt'));
  };
  // The fault applies only once: this attempt fails with the general message, and the next one
  // goes through.
  await deleteSanitizer();
  await waitForText(strings('errorMessage.optError'));
  // Starts listening before the second attempt. A listener that is added after the deletion could
  // miss the event, and the test would wait forever.
  const deleted = new Promise((resolve) => {
    const stop = AppEventBus.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, resolve);
    app.world.onEnd(stop);
  });
  await deleteSanitizer();
  expect(await deleted).toBe(deviceInfo.sn);
  expect(account.hasDevice(sanitizer.serial)).toBe(false);
});

/** By default, a sanitizer with firmware 1.2.45 on an accessory with 2.0.7. */
function cardWith(extData: object = {}, versions = [1, 2, 0, 45, 2, 0, 0, 7]) {
  const card = new CardDeviceInfoModel({ nickname: 'Air', extData });
  card.updateInfo = readVersions(new DataReader(Uint8Array.from(versions)));
  card.currentAccessory = ble.DEVICE_ACCESSORY_TYPE.R_M3_Ultra;
  card.uiProfile = { AccessoryInfo: { Name: { Name_en: 'Ultra base' } } };
  return card;
}

test('lists the information about a sanitizer', () => {
  setLanguage('en');
  // Months count from 0, so `day(2024)` is midnight of January 2 in local time and appears as
  // 2024-01-02.
  const day = (year: number) => new Date(year, 0, 2).getTime();
  const valuesOf = (card: CardDeviceInfoModel, hasNewVersion = false) =>
    informationRows(
      card,
      { DeviceModel: 'R-M3', BrandName: 'D', Email_en: 'a@b' },
      hasNewVersion,
    ).map(({ value }) => value);
  const extData = { barCode: '0C01', activeTime: day(2025), firstBindTime: day(2024) };
  // The bar code `0C01` has the bytes 12 and 1, hence `121`. Both times are set, but only the
  // first binding is shown. The empty values are the manufacturer's name, its URL and the manual,
  // which the profile lacks. In English there is no row for the hotline.
  expect(valuesOf(cardWith(extData))).toEqual([
    ...['Air', 'R-M3 Ultra', '1.2.45/7', '121', '2024-01-02'],
    ...['D', '', '', 'a@b', ''],
  ]);
  // Bar codes have two hex digits per byte, so this one is invalid. `showType` 1 hides the firmware row.
  const oldCard = cardWith({ barCode: '0C0', showType: 1, activeTime: day(2025) });
  // Without the table base, the model name comes from the profile. As the firmware row is hidden
  // too, the fourth value is already the date, here the activation time because there is no first
  // binding.
  oldCard.currentAccessory = 0;
  expect(valuesOf(oldCard).slice(0, 4)).toEqual(['Air', 'R-M3', '', '2025-01-02']);
  // This card has no `showType`, yet its firmware row is at index 2, so a missing value counts as
  // 0. The notice takes the place of the version.
  expect(valuesOf(cardWith(), true)[2]).toBe('New version');
});

/**
 * `notes` ends up in `descV2` as JSON with one text per language, while `desc` is a plain text
 * that may carry JSON options after a `$`.
 */
const createUpdate = (
  onlineVersion: string,
  ctime: number,
  notes: string,
  desc = '',
): FirmwareUpdate => ({
  deviceModel: '',
  firVersion: 0,
  isDownload: true,
  onlineVersion,
  desc,
  descV2: JSON.stringify({ en: notes }),
  resultData: { version: 0, type: 0, firmware: '', hash: '', descV2: '', desc, ctime },
});

test('describes new firmware for the sanitizer and its accessory', () => {
  setLanguage('en');
  const sanitizerUpdate = createUpdate(
    '1.2.46',
    5,
    'Quieter',
    `Leiser$${JSON.stringify({ canUpdateInTable: 0 })}`,
  );
  const accessoryUpdate = createUpdate('2.0.9', 7, 'Faster');
  const card = cardWith();
  // The accessory adds only the last part of its version, so 2.0.9 turns `1.2.46` into `1.2.46/9`.
  // The release time is the later one of 5 and 7. The option `canUpdateInTable: 0` in `desc` rules
  // out an update on the accessory.
  expect(
    createCloudOffer(card, {
      sanitizerUpdateData: sanitizerUpdate,
      accessoryUpdateData: accessoryUpdate,
    }),
  ).toEqual({
    current: '1.2.45/7',
    next: '1.2.46/9',
    released: 7,
    canUpdateOnAccessory: false,
    releaseNotes: 'Quieter\n\nUltra base New Features added: \nFaster',
  });
  // With an update for the accessory alone, the sanitizer keeps 1.2.45 in the next version, and
  // the notes need no heading to tell two devices apart.
  expect(createCloudOffer(card, { accessoryUpdateData: accessoryUpdate })).toEqual({
    current: '1.2.45/7',
    next: '1.2.45/9',
    released: 7,
    canUpdateOnAccessory: true,
    releaseNotes: 'Faster',
  });
  // `none` is not valid JSON, so the notes fall back to the part of `desc` before the `$`. The
  // next version has no accessory part here.
  expect(createBleOffer(card, { ...sanitizerUpdate, descV2: 'none' })).toMatchObject({
    next: '1.2.46',
    releaseNotes: 'Leiser',
  });
});
