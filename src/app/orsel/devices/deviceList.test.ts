import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { settings } from '@orsel/foundation/settings';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { removeLocalLock, resumeLocalLock } from '@orsel/lockfamilies/tolvin/hiddenLocks';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { simulatedWorld } from '@simulator/testing';
import { cards } from './CardController';
import type { DeviceRow } from './DeviceRow';

const simulated = simulatedWorld();

async function signInAs(phoneNumber: string, ...rows: DeviceRow[]) {
  const { world } = simulated;
  const account = world
    .account(phoneNumber)
    .addDevices(...rows.map((row) => ({ cardRow: () => row })));
  await setCurrentUser(world.signIn(account));
}

const signIn = (...rows: DeviceRow[]) => signInAs('13800000001', ...rows);

const url = (name: string) => `${settings.publicStorageUrl}/${name}.txt`;

/** A device whose profiles are in the public storage. */
function device(sn: string, bindTime: number, row: Partial<DeviceRow> = {}): DeviceRow {
  return {
    sn,
    bindTime,
    deviceId: `id of ${sn}`,
    devId: sn,
    deviceModel: 'J2R',
    categoryLvL2Name: 'Smartlock',
    nickname: `Door ${sn}`,
    profileUTime: 1,
    featuresProfileUrl: url('features'),
    uiProfileUrl: url('ui'),
    extData: { online: true, batteryValue: 80 },
    ...row,
  };
}

const publish = (name: string, document: unknown) =>
  publishedDocuments(simulated.world).set(url(name), document);

beforeEach(() => {
  publish('features', [{ Code: 'KeepAlive' }]);
  publish('ui', { DeviceHomeCard: { IsDisplayOnline: true } });
});

afterEach(() => clearCache());

async function fetchFromCloud() {
  const { devices, saved } = await unwrap(cards().getHomeCardDeviceList());
  await saved;
  return devices;
}

/** Returns the device names on the home screen: first from the phone's storage, then from the cloud. */
async function openHomeScreen() {
  const { devices } = await unwrap(cards().getCachedDeviceList());
  const fresh = await fetchFromCloud().catch(() => undefined);
  return [devices, fresh].map((list) => list?.map(({ name }) => name) ?? 'failed');
}

async function savePassword(lockSn: string) {
  const now = new Date();
  const times = { effectiveTime: now, createTime: now };
  const password = { userId: '1', lockSn, tempPwd: '12****78', randomB: 1, counter: '1' };
  const choice = { duration: 1, extend: '0', timeLimit: '1 小时', tempPwdType: 0, inputPwd: true };
  await DBUtils.getTempPwdHelper().save({ ...password, ...times, ...choice });
}

describe('the device list', () => {
  test('shows the stored cards, then those from the cloud', async () => {
    await signIn(device('0A01', 1000), device('0A02', 2000));
    expect(await openHomeScreen()).toEqual([[], ['Door 0A02', 'Door 0A01']]);

    publishedDocuments(simulated.world).clear();
    faults(simulated.world).set('GET_LOCK_CARD_LIST', { code: errorCodes.ERROR_SYSTEM_ERROR });
    expect(await unwrap(cards().getCachedDeviceList())).toMatchObject({
      devices: [
        { sn: '0A02', online: 1, batteryValue: 80, uiProfile: { DeviceHomeCard: {} } },
        { sn: '0A01', featuresProfile: [{ Code: 'KeepAlive' }] },
      ],
    });
    expect(await openHomeScreen()).toEqual([['Door 0A02', 'Door 0A01'], 'failed']);
  });

  test.each<[string, Partial<DeviceRow>, object]>([
    ['a lock that is online', { extData: { online: true } }, { online: 1 }],
    ['a lock that sleeps', { extData: { online: true, onlineV2: 2 } }, { online: 2 }],
    [
      'a lock that is not kept alive',
      { featuresProfileUrl: url('plain'), extData: { onlineV2: 2 } },
      { online: 0, featuresProfile: [] },
    ],
    [
      'a sanitizer',
      { categoryLvL2Name: 'Sanitizer', extData: { macAddr: '001122aabbff' } },
      { macAddr: '00:11:22:AA:BB:FF' },
    ],
    [
      'a device of an unknown category, without a name and a UI profile',
      { categoryLvL2Name: 'Kettle', nickname: undefined, uiProfileUrl: undefined },
      { uiProfile: null, online: 1 },
    ],
  ])('contains %s', async (_, row, card) => {
    publish('plain', []);
    await signIn(device('0A01', 1000, row));
    expect(await fetchFromCloud()).toEqual([expect.objectContaining(card)]);
  });

  test('drops only invalid data, also from the stored list', async () => {
    publish('ui', { DeviceHomeCard: { DeviceLogoIcon: 5, IsDisplayDeviceName: 'true' } });
    const rows = [
      null,
      { ...device('0A01', 2000), nickname: 17, extData: { online: '1', firmwareVersion: 1.2 } },
      { ...device('0A02', 1000), extData: null },
    ];
    await signIn();
    faults(simulated.world).set('GET_LOCK_CARD_LIST', { code: 0, data: rows });
    const shown = [
      { name: '17', online: 1, currentVersion: '1.2' },
      { name: 'Door 0A02', online: 0 },
    ];
    const [first] = await fetchFromCloud();
    expect(first?.uiProfile?.DeviceHomeCard).toEqual({
      DeviceLogoIcon: '5',
      IsDisplayDeviceName: true,
    });
    expect(await fetchFromCloud()).toMatchObject(shown);
    expect((await unwrap(cards().getCachedDeviceList())).devices).toMatchObject(shown);
  });

  test('loads the device profiles, so that locks can be opened offline', async () => {
    publish('device', { MinAppVersion: '7.0' });
    const lock = device('0A01', 1000, { deviceProfileUrl: url('device') });
    await signIn(lock);
    await fetchFromCloud();
    simulated.world.phone.online = false;
    expect(await cards().getDeviceProfileByDeviceInfoImpl(lock)).toEqual({ MinAppVersion: '7.0' });
  });

  test('has its UI profiles immediately after signing in again', async () => {
    const row = device('0A01', 1000);
    await signIn(row);
    await fetchFromCloud();
    clearCache();
    await signIn(row);
    const { devices } = await unwrap(cards().getCachedDeviceList());
    expect(devices[0]?.uiProfile).toEqual({ DeviceHomeCard: { IsDisplayOnline: true } });
  });

  test('shows a default name for unnamed locks, but not for unnamed sanitizers', async () => {
    const sanitizer = { categoryLvL2Name: 'Sanitizer', extData: { macAddr: '' } };
    await signIn(
      device('0A01', 2000, { nickname: '' }),
      device('A001', 1000, { ...sanitizer, nickname: '' }),
    );
    await fetchFromCloud();
    const shown = ['Tolvin智能锁', ''];
    expect(await openHomeScreen()).toEqual([shown, shown]);
  });

  test('hides locks that were removed on this phone', async () => {
    // The cloud may return the serial number in lower case.
    await signIn(device('0a01', 1000), device('0A02', 2000));
    await removeLocalLock('0A01');
    expect(await openHomeScreen()).toEqual([[], ['Door 0A02']]);
    expect(await openHomeScreen()).toEqual([['Door 0A02'], ['Door 0A02']]);
    await resumeLocalLock('0A01');
    expect(await fetchFromCloud()).toHaveLength(2);
  });

  test('is stored once if several requests run at the same time', async () => {
    await signIn(device('0A01', 1000));
    await Promise.all([openHomeScreen(), fetchFromCloud(), fetchFromCloud()]);
    expect(await DBUtils.getCardDeviceInfoHelper().getList()).toHaveLength(1);
  });
});

describe('stored data of devices', () => {
  const user = () => new UserSettingDao(Config.getInstance().getAccount());
  const readStoredData = async () => ({
    cards: (await DBUtils.getCardDeviceInfoHelper().getList()).length,
    passwords: (await DBUtils.getTempPwdHelper().getAllLocks()).map(({ lockSn }) => lockSn),
    mutedPrompts: await user().getNoShowPowerSavePopDeviceList(),
  });

  beforeEach(async () => {
    await signIn(device('0A01', 1000));
    await fetchFromCloud();
    await savePassword('0A01');
    // This device isn't on the account any more.
    await savePassword('0B01');
    user().setNoShowPowerSavePopDeviceList(['id of 0A01', 'id of 0B01']);
  });

  test('is deleted when the device is removed from the account', async () => {
    await fetchFromCloud();
    expect(await readStoredData()).toEqual({
      cards: 1,
      passwords: ['0A01'],
      mutedPrompts: ['id of 0A01'],
    });
  });

  // Columns: title, the cloud's response, names on the home screen after the request, number of stored cards.
  test.each([
    ['an invalid list', { error: 'busy' }, 'failed', 1],
    ['no data', undefined, [], 0],
  ])(
    'keeps passwords and muted prompts if the cloud returns %s',
    async (_, data, freshNames, cards) => {
      const { passwords, mutedPrompts } = await readStoredData();
      faults(simulated.world).set('GET_LOCK_CARD_LIST', { code: 0, data });
      expect(await openHomeScreen()).toEqual([['Door 0A01'], freshNames]);
      expect(await readStoredData()).toEqual({ cards, passwords, mutedPrompts });
    },
  );

  test('stays separate for each user, even if a response arrives after a sign-out', async () => {
    const { world } = simulated;
    const requestSent = () =>
      world.events.next('call', ({ title }) => title === 'GET_LOCK_CARD_LIST');
    // Skips the request of `beforeEach`: `next` returns past events too, but each only once.
    await requestSent();
    faults(world).set('GET_LOCK_CARD_LIST', { delay: 20, times: 1 });
    const response = cards().getHomeCardDeviceList();
    await requestSent();
    clearCache();
    await signInAs('13800000002');
    await savePassword('0B01');
    await response;
    expect(await readStoredData()).toEqual({ cards: 0, passwords: ['0B01'], mutedPrompts: [] });
  });
});

describe('profiles', () => {
  const isOnlineDisplayed = async (row: Partial<DeviceRow> = {}) => {
    const device = { deviceModel: 'J2R', devId: '1', profileUTime: 1, uiProfileUrl: url('ui') };
    const profile = await cards().getUiProfileInternal({ ...device, ...row });
    return profile?.DeviceHomeCard?.IsDisplayOnline;
  };

  test('are downloaded once for each version', async () => {
    expect(await isOnlineDisplayed()).toBe(true);
    publish('ui', { DeviceHomeCard: { IsDisplayOnline: false } });
    expect(await isOnlineDisplayed()).toBe(true);
    expect(await isOnlineDisplayed({ profileUTime: 2 })).toBe(false);
    // Without a URL, the profile can only come from the phone's copy.
    expect(await isOnlineDisplayed({ profileUTime: 2, uiProfileUrl: undefined })).toBe(false);
  });

  test('stay in use if a new version is invalid', async () => {
    expect(await isOnlineDisplayed()).toBe(true);
    publish('ui', ['Service unavailable']);
    expect(await isOnlineDisplayed({ profileUTime: 2 })).toBe(true);
    publish('ui', { DeviceHomeCard: { IsDisplayOnline: false } });
    expect(await isOnlineDisplayed({ profileUTime: 2 })).toBe(false);
  });

  test('lose only their invalid fields', async () => {
    publish('features', [
      null,
      { Code: 'ShareUser', SupportVersions: 'all' },
      { Code: 'AIButler', SupportVersions: [{ MinVersion: 1.2 }, 'later'] },
    ]);
    publish('ui', { DeviceHomeCard: 'none', DeviceDetail: [{ size: 'SMALL', Functions: {} }, 5] });
    await signIn(device('0A01', 1000, { extData: { firmwareVersion: '1.1' } }));
    const [card] = await fetchFromCloud();
    expect(card).toMatchObject({ supportShareUser: true, supportAIButler: false });
    expect(card?.uiProfile).toEqual({ DeviceDetail: [{ size: 'SMALL' }] });
  });
});
