import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { findCachedPictures, prefetchPictures } from '@platform/picture';
import { faults } from '@simulator/cloud/Faults';
import { news } from '@simulator/cloud/news';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { cards } from './CardController';
import { fetchDeviceList } from './deviceList';
import type { DeviceProfile } from './profiles/DeviceProfile';

// Node has no picture cache.
jest.mock('@platform/picture', () => ({
  findCachedPictures: jest.fn(),
  prefetchPictures: jest.fn(),
}));

const simulated = simulatedWorld();

beforeEach(() => {
  const { world } = simulated;
  Config.getInstance().setUserInfo(world.signIn(world.account('13800000001')));
});
afterEach(() => clearCache());

test('prompts for notifications once, and again after five checks', async () => {
  // true = allowed, false = prompt now, undefined = recently prompted
  const check = () => unwrap(cards().checkAllowNotification());
  simulated.world.phone.refusedPermissions.add('notifications');
  expect(await check()).toBe(false);
  // The home screen resets the count when the user answers the prompt.
  globalSettingDao.setAPPOpenNotificationPageDialogCount(
    0,
    simulated.world.phone.properties.appVersion,
  );
  for (let count = 1; count <= 5; count += 1) {
    expect(await check()).toBeUndefined();
  }
  expect(await check()).toBe(false);
  simulated.world.phone.refusedPermissions.clear();
  expect(await check()).toBe(true);
});

test('opens the notification settings if the system no longer shows its own prompt', async () => {
  const { phone, events } = simulated.world;
  const turnOn = async () => {
    await unwrap(cards().startNotificationSetting());
    // Whether notifications are allowed, and how often the settings have been opened
    return [await unwrap(cards().checkAllowNotification()), events.all('link').length];
  };
  // 'notifications' is the switch in the phone's settings.
  phone.refusedPermissions.add('notifications').add('android.permission.POST_NOTIFICATIONS');
  expect([await turnOn(), await turnOn()]).toEqual([
    [false, 0],
    [false, 1],
  ]);
  phone.refusedPermissions.delete('android.permission.POST_NOTIFICATIONS');
  expect(await turnOn()).toEqual([true, 1]);
  // The settings also open if notifications are allowed, so that the user can turn them off.
  expect(await turnOn()).toEqual([true, 2]);
});

test('returns announcements from their start time until the user has seen them', async () => {
  const now = Math.floor(Date.now() / 1000);
  const announcement = (id: number, startPromptTime: number) => ({
    id,
    startPromptTime,
    type: CONSTANT.CARD_ANNOUNCEMENT_TYPE.GENERAL,
    promptType: 1,
    content: '{}',
  });
  const all = [announcement(1, now), announcement(2, now + 3600), announcement(3, now - 1)];
  news(simulated.world).announcements.push(...all);
  globalSettingDao.setAnnouncementHasShow(`${Config.getInstance().getUserId()}3`);
  expect(await unwrap(cards().getAnnouncementList())).toEqual([all[0]]);
});

describe('the catalogue of device models', () => {
  const loadCatalogue = () => unwrap(cards().getDevicesProfile());

  test('is downloaded again if the platform has a new version', async () => {
    expect(await loadCatalogue()).toEqual(catalogue);
    const info = await cards().getAppInfoInternal();
    publishedDocuments(simulated.world).set(info.totalDeviceProfileUrl, [{ DeviceModel: 'New' }]);
    expect(await loadCatalogue()).toEqual(catalogue);
    Config.getInstance().setAppInfo({ ...info, utime: info.utime + 1 });
    expect(await loadCatalogue()).toEqual([{ DeviceModel: 'New' }]);
  });
});

describe('the profiles of a device model', () => {
  const model = catalogue.find(
    ({ AddMethod }) => AddMethod === 'TLKeyboardSoftAP',
  ) as DeviceProfile;
  const preload = (profile = model) => unwrap(cards().preLoadProfileAndImage(profile));

  test('are available offline after preloading', async () => {
    // The first picture is already in the cache.
    jest.mocked(findCachedPictures).mockImplementation(async ([first = '']) => [first]);
    jest.mocked(prefetchPictures).mockResolvedValue(true);
    expect(await preload()).toBe(true);
    const [fetched = []] = jest.mocked(prefetchPictures).mock.lastCall ?? [];
    expect(fetched).toContain(model.Resources?.AuthPhoneIcon);
    expect(fetched).not.toContain(model.Resources?.AddGuide?.SoftAPIcons?.[0]);

    simulated.world.phone.online = false;
    const offlineProfiles = unwrap(cards().getFeaturesAndUIProfileByDeviceProfile(model));
    expect(await offlineProfiles).toEqual({
      featuresProfile: expect.any(Array),
      uiProfile: expect.objectContaining({ BleManage: expect.anything() }),
    });
  });

  test('are available offline for a device that the user already has', async () => {
    const { world } = simulated;
    const lock = world.lock({ model: 'Z6R' });
    await setCurrentUser(world.signIn(world.account('13800000001').addDevices(lock)));
    const { saved } = await fetchDeviceList();
    await saved;
    world.phone.online = false;
    const lockModel = catalogue.find(({ DeviceModel }) => DeviceModel === 'Z6R') as DeviceProfile;
    const loadProfiles = (serial: string) =>
      cards().getFeaturesAndUIProfileByDeviceProfile(lockModel, serial);
    expect(await loadProfiles(lock.serial)).toHaveProperty('data.featuresProfile');
    expect(await loadProfiles('another')).toHaveProperty('failure');
  });

  test('can be preloaded without pictures, but not if a profile is missing', async () => {
    jest.mocked(findCachedPictures).mockResolvedValue([]);
    jest.mocked(prefetchPictures).mockResolvedValue(false);
    // Undefined means that pictures are missing.
    expect(await preload()).toBeUndefined();
    const withoutUIProfile = { ...model, UIProfile: 'https://media.quillmarsh.test/none' };
    await expect(preload(withoutUIProfile)).rejects.toBeDefined();
  });
});

test('returns undefined if there are no product guides', async () => {
  const guides = () => unwrap(cards().getProductsInfo());
  expect(await guides()).toEqual(expect.any(Array));
  faults(simulated.world).set('GET_APP_PRODUCTS_INFO', { code: 0, data: [] });
  expect(await guides()).toBeUndefined();
});

test("counts the key service's key, and a key in the phone's own key store", async () => {
  expect(await unwrap(cards().getKeyCount())).toBe(1);
  // Creates a second key for the account, in the phone's own key store.
  simulated.world.account('13800000001', { ownKey: true });
  expect(await unwrap(cards().getKeyCount())).toBe(2);
});

test('opens a web page only once after a double tap', async () => {
  const [first, second] = ['https://www.quillmarsh.test/', 'https://www.quillmarsh.test/faq'];
  for (const url of [first, first, second]) {
    await cards().openBrowser(url);
  }
  await simulated.world.events.next('link', ({ url }) => url === second);
  expect(simulated.world.events.all('link').map(({ url }) => url)).toEqual([first, second]);
});
