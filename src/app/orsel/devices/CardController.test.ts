import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { filterCachedPictures, prefetchPictures } from '@platform/picture';
import { faults } from '@simulator/cloud/Faults';
import { news } from '@simulator/cloud/news';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { cards } from './CardController';
import { fetchDeviceList } from './deviceList';
import type { DeviceProfile } from './profiles/DeviceProfile';

// Node has no pictures.
jest.mock('@platform/picture', () => ({
  filterCachedPictures: jest.fn(),
  prefetchPictures: jest.fn(),
}));

const simulated = simulatedWorld();

beforeEach(() => {
  const { world } = simulated;
  Config.getInstance().setUserInfo(world.signIn(world.account('13800000001')));
});
afterEach(() => clearCache());

test('the user is asked for notifications once, then after five silent checks', async () => {
  const check = () => unwrap(cards().checkAllowNotification());
  simulated.world.phone.refusedPermissions.add('notifications');
  expect(await check()).toBe(false);
  // What the answer to the prompt stores.
  globalSettingDao.setAPPOpenNotificationPageDialogCount(0, simulated.world.phone.facts.appVersion);
  for (let count = 1; count <= 5; count += 1) {
    expect(await check()).toBeUndefined();
  }
  expect(await check()).toBe(false);
  simulated.world.phone.refusedPermissions.clear();
  expect(await check()).toBe(true);
});

test('the phone asks for leave to notify, and who has refused it for good goes to the settings', async () => {
  const { phone, events } = simulated.world;
  const turnOn = async () => {
    await unwrap(cards().startNotificationSetting());
    return [await unwrap(cards().checkAllowNotification()), events.all('link').length];
  };
  phone.refusedPermissions.add('notifications').add('android.permission.POST_NOTIFICATIONS');
  expect([await turnOn(), await turnOn()]).toEqual([
    [false, 0],
    [false, 1],
  ]);
  phone.refusedPermissions.delete('android.permission.POST_NOTIFICATIONS');
  expect(await turnOn()).toEqual([true, 1]);
  // Whoever has allowed them can forbid them there.
  expect(await turnOn()).toEqual([true, 2]);
});

test('an announcement comes from its time on, until the user has seen it', async () => {
  const now = Math.floor(Date.now() / 1000);
  const announcement = (id: number, startPromptTime: number) => ({
    ...{ id, startPromptTime },
    ...{ type: CONSTANT.CARD_ANNOUNCEMENT_TYPE.GENERAL, promptType: 1, content: '{}' },
  });
  const all = [announcement(1, now), announcement(2, now + 3600), announcement(3, now - 1)];
  news(simulated.world).announcements.push(...all);
  globalSettingDao.setAnnouncementHasShow(`${Config.getInstance().getUserId()}3`);
  expect(await unwrap(cards().getAnnouncementList())).toEqual([all[0]]);
});

describe('the catalogue', () => {
  const load = () => unwrap(cards().getDevicesProfile());

  test('is downloaded when the platform tells of a new version', async () => {
    expect(await load()).toEqual(catalogue);
    const info = await cards().getAppInfoInternal();
    publishedDocuments(simulated.world).set(info.totalDeviceProfileUrl, [{ DeviceModel: 'New' }]);
    expect(await load()).toEqual(catalogue);
    Config.getInstance().setAppInfo({ ...info, utime: info.utime + 1 });
    expect(await load()).toEqual([{ DeviceModel: 'New' }]);
  });
});

describe('a model that is about to be added', () => {
  const model = catalogue.find(
    ({ AddMethod }) => AddMethod === 'TLKeyboardSoftAP',
  ) as DeviceProfile;
  const preload = (of = model) => unwrap(cards().preLoadProfileAndImage(of));

  test('has its profiles and pictures at hand without a network', async () => {
    jest.mocked(filterCachedPictures).mockImplementation(async ([first = '']) => [first]);
    jest.mocked(prefetchPictures).mockResolvedValue(true);
    expect(await preload()).toBe(true);
    const [fetched = []] = jest.mocked(prefetchPictures).mock.lastCall ?? [];
    expect(fetched).toContain(model.Resources?.AuthPhoneIcon);
    expect(fetched).not.toContain(model.Resources?.AddGuide?.SoftAPIcons?.[0]);

    simulated.world.phone.online = false;
    const load = unwrap(cards().getFeaturesAndUIProfileByDeviceProfile(model));
    expect(await load).toEqual({
      featuresProfile: expect.any(Array),
      uiProfile: expect.objectContaining({ BleManage: expect.anything() }),
    });
  });

  test('needs no network either when the user has such a device', async () => {
    const { world } = simulated;
    const lock = world.lock({ model: 'Z6R' });
    await setCurrentUser(world.signIn(world.account('13800000001').addDevices(lock)));
    const { saved } = await fetchDeviceList();
    await saved;
    world.phone.online = false;
    const ofLock = catalogue.find(({ DeviceModel }) => DeviceModel === 'Z6R') as DeviceProfile;
    const load = (serial: string) => cards().getFeaturesAndUIProfileByDeviceProfile(ofLock, serial);
    expect(await load(lock.serial)).toHaveProperty('data.featuresProfile');
    expect(await load('another')).toHaveProperty('failure');
  });

  test('can do without a picture, but not without a profile', async () => {
    jest.mocked(filterCachedPictures).mockResolvedValue([]);
    jest.mocked(prefetchPictures).mockResolvedValue(false);
    expect(await preload()).toBeUndefined();
    const withoutScreens = { ...model, UIProfile: 'https://media.quillmarsh.test/none' };
    await expect(preload(withoutScreens)).rejects.toBeDefined();
  });
});

test('without product guides the help screen hears nothing', async () => {
  const guides = () => unwrap(cards().getProductsInfo());
  expect(await guides()).toEqual(expect.any(Array));
  faults(simulated.world).set('GET_APP_PRODUCTS_INFO', { code: 0, data: [] });
  expect(await guides()).toBeUndefined();
});

test('a key of the phone’s own counts beside the user’s', async () => {
  expect(await unwrap(cards().getKeyCount())).toBe(1);
  simulated.world.account('13800000001', { ownKey: true });
  expect(await unwrap(cards().getKeyCount())).toBe(2);
});

test('a web address opens in the browser, once for two quick taps', async () => {
  const [first, second] = ['https://www.quillmarsh.test/', 'https://www.quillmarsh.test/faq'];
  for (const url of [first, first, second]) {
    await cards().openBrowser(url);
  }
  await simulated.world.events.next('link', ({ url }) => url === second);
  expect(simulated.world.events.all('link').map(({ url }) => url)).toEqual([first, second]);
});
