/*
 * Tests the catalogue's store in a simulated world, without rendering the page. The tests open a
 * store through `openCatalogue`, call its methods as the page would, and check the recorded
 * navigation calls, the popup or the store's own lists. Where a test replaces the phone's
 * properties, it restarts the app before it opens the next catalogue.
 */
import type {
  AddMethod,
  DeviceCategory,
  DeviceProfile,
} from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { setLanguage, strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { android, ios } from '@simulator/phone/phoneModels';
import { appInfo } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { SelectDevicePageStore } from './SelectDevicePageStore';

const simulated = simulatedWorld();

// The brand of model D below is expected as 'Tolvin', its English name, which depends on this
// language.
beforeEach(() => setLanguage('en'));

/**
 * Resolves once the catalogue has loaded. At least one model must be visible, because
 * `categoryList` stays empty otherwise.
 */
async function openCatalogue() {
  const store = new SelectDevicePageStore();
  const opened = openStore(store);
  await waitUntil(() => store.categoryList.length > 0);
  return { store, ...opened };
}

/** Unsupported combinations have no route. */
const bindingFlows: [DeviceCategory, AddMethod, route?: string, params?: object][] = [
  ['Sanitizer', 'ScanQR', 'sanitizerScanQRBindGuidePage'],
  ['Sanitizer', 'ScanBle', 'sanitizerScanQRBindGuidePage'],
  ['Sanitizer', 'TLScanQR'],
  ['Smartlock', 'ScanQR'],
  ['Smartlock', 'TLNormalKeyboardBle', 'bondF8Lock', { isSelectLock: true }],
  ['SmartDoor', 'TLD6KeyboardBle', 'bondF8Lock', { isSelectLock: true }],
  ['Smartlock', 'TLScreenBle', 'bondGuide'],
  ['Smartlock', 'TLScanQR', 'bindScanQRLockGuidePage'],
  ['SmartDoor', 'GeneralScanQR', 'bindScanQRLockGuidePage'],
  ['Smartlock', 'TLSoftAP', 'lockNetConfigGuide'],
  ['Smartlock', 'TLKeyboardSoftAP', 'wifiLockBindGuidePage', { isSelectLock: true }],
];

test('opens the screen that adds the selected model', async () => {
  const { store, navigationCalls, unmount } = await openCatalogue();
  for (const [Category, AddMethod, route, params] of bindingFlows) {
    const deviceProfile = { Category, AddMethod };
    store.select(deviceProfile);
    // `splice(0)` returns the recorded calls and empties the array, so each row is compared with
    // its own call only. There is no wait before the check, so `select` has to navigate
    // synchronously for these rows.
    expect(navigationCalls.splice(0)).toEqual(
      route ? [['navigate', route, { ...params, deviceProfile }]] : [],
    );
  }
  unmount();
});

test("adds a B3 lock on iOS, and on Android only with a key in the phone's key store", async () => {
  const deviceProfile = {
    Category: 'Smartlock',
    AddMethod: 'TLScreenBle',
    DeviceModel: 'B3',
  } as const;
  const { world } = simulated;
  const androidCatalogue = await openCatalogue();
  androidCatalogue.store.select(deviceProfile);
  // There is no key yet, so the app opens a web page that explains how to add the lock.
  const { url } = await world.events.next('link');
  // No screen may have opened yet, or the wait for the first navigation call below would end at
  // once.
  expect([url, androidCatalogue.navigationCalls]).toEqual([CONSTANT.ADD_B3_LOCK_GUIDE_H5_URL, []]);

  const guideOpened = [['navigate', 'bondGuide', { deviceProfile }]];
  // The catalogue stays open while the account gets its key, so this also covers that the key is
  // looked up on selection and not when the catalogue loads.
  world.account('13800000001', { key: 'here', ownKey: true });
  androidCatalogue.store.select(deviceProfile);
  await waitUntil(() => androidCatalogue.navigationCalls.length > 0);
  expect(androidCatalogue.navigationCalls).toEqual(guideOpened);
  androidCatalogue.unmount();

  // The new properties are set before the restart, so that the app starts on an iPhone.
  world.phone.properties = ios;
  await simulated.restartApp();
  const iosCatalogue = await openCatalogue();
  iosCatalogue.store.select(deviceProfile);
  expect(iosCatalogue.navigationCalls).toEqual(guideOpened);
  iosCatalogue.unmount();
});

test('hides some models from older apps, and asks for an app update before adding others', async () => {
  // A lock with the given model name. `fields` comes last and can override the defaults, as model
  // E does with its category.
  const model = (DeviceModel: string, fields: DeviceProfile = {}): DeviceProfile => ({
    Category: 'Smartlock',
    AddMethod: 'TLScanQR',
    DeviceModel,
    ...fields,
  });
  // With this version, B is just new enough to be shown, while C (7.7) and E (8) are hidden. A is
  // shown but can't be added, since 7.10 is newer than 7.6.22. Compared as text, 7.10 would count
  // as older.
  simulated.world.phone.properties = { ...android, appVersion: '7.6.22' };
  await simulated.restartApp();
  // `ShowMinAppVersion` hides a model from older apps. `MinAppVersion` only prevents adding it.
  const catalogue = [
    model('A', { BrandName: 'Tolvin', MinAppVersion: '7.10' }),
    model('B', { ShowMinAppVersion: '7.6.22' }),
    model('C', { BrandName: 'Tolvin', ShowMinAppVersion: '7.7' }),
    model('D', { BrandName: '托尔文', BrandName_en: 'Tolvin' }),
    model('E', { Category: 'Sanitizer', ShowMinAppVersion: '8' }),
  ];
  // Must be in place before `openCatalogue`, because the store requests the catalogue as it
  // mounts.
  publishedDocuments(simulated.world).set(appInfo.totalDeviceProfileUrl, catalogue);
  const { store, navigationCalls, popup, pressPopupButton, unmount } = await openCatalogue();
  const shown = () => store.currentCategoryDevices.map(({ DeviceModel }) => DeviceModel).join('');
  await when(() => shown() === 'ABD');
  // E was the only sanitizer, so hiding it removes its whole category.
  expect(store.categoryList).toHaveLength(1);
  expect(store.currentCategoryBrandNameList).toEqual(['Tolvin', 'other brands']);
  // Groups the models by brand, in the order of `currentCategoryBrandNameList`. Model B has no brand.
  store.filterBrandName(['other brands', 'Tolvin']);
  expect([shown(), store.selectBrandNameList]).toEqual(['ADB', ['Tolvin', 'other brands']]);

  // `?? {}` only satisfies the type checker, as the catalogue's first entry is model A.
  store.select(catalogue[0] ?? {});
  expect(popup()?.content).toBe(strings('common.appLowVersionPopContent'));
  pressPopupButton(strings('common.appLowVersionPopConfirmButtonTitle'));
  await waitUntil(() => popup()?.content === strings('common.appIsNewVersionPopContent'));
  expect(navigationCalls).toEqual([]);
  unmount();
});
