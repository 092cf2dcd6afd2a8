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
  const person = world
    .account(phoneNumber)
    .addDevices(...rows.map((row) => ({ cardRow: () => row })));
  await setCurrentUser(world.signIn(person));
}

const signIn = (...rows: DeviceRow[]) => signInAs('13800000001', ...rows);

const url = (name: string) => `${settings.publicStorageUrl}/${name}.txt`;

/** A device whose profiles lie in the public storage. */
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

async function cloudList() {
  const { devices, saved } = await unwrap(cards().getHomeCardDeviceList());
  await saved;
  return devices;
}

/** The names on a visit: of the devices that the phone has kept, then of those that the cloud tells. */
async function visit() {
  const { devices } = await unwrap(cards().getCachedDeviceList());
  const fresh = await cloudList().catch(() => undefined);
  return [devices, fresh].map((list) => list?.map(({ name }) => name) ?? 'failed');
}

async function keepPassword(lockSn: string) {
  const now = new Date();
  const times = { effectiveTime: now, createTime: now };
  const password = { userId: '1', lockSn, tempPwd: '12****78', randomB: 1, counter: '1' };
  const choice = { duration: 1, extend: '0', timeLimit: '1 小时', tempPwdType: 0, inputPwd: true };
  await DBUtils.getTempPwdHelper().save({ ...password, ...times, ...choice });
}

describe('the list of devices', () => {
  test('shows the cards of the last visit, then those of the cloud', async () => {
    await signIn(device('0A01', 1000), device('0A02', 2000));
    expect(await visit()).toEqual([[], ['Door 0A02', 'Door 0A01']]);

    publishedDocuments(simulated.world).clear();
    faults(simulated.world).set('GET_LOCK_CARD_LIST', { code: errorCodes.ERROR_SYSTEM_ERROR });
    expect(await unwrap(cards().getCachedDeviceList())).toMatchObject({
      devices: [
        { sn: '0A02', online: 1, batteryValue: 80, uiProfile: { DeviceHomeCard: {} } },
        { sn: '0A01', featuresProfile: [{ Code: 'KeepAlive' }] },
      ],
    });
    expect(await visit()).toEqual([['Door 0A02', 'Door 0A01'], 'failed']);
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
      'an unknown model without name, picture or profiles',
      { categoryLvL2Name: 'Kettle', nickname: undefined, uiProfileUrl: undefined },
      { uiProfile: null, online: 1 },
    ],
  ])('holds %s', async (_, row, card) => {
    publish('plain', []);
    await signIn(device('0A01', 1000, row));
    expect(await cloudList()).toEqual([expect.objectContaining(card)]);
  });

  test('loses no more than what is damaged, now and at the next start', async () => {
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
    const [first] = await cloudList();
    expect(first?.uiProfile?.DeviceHomeCard).toEqual({
      DeviceLogoIcon: '5',
      IsDisplayDeviceName: true,
    });
    expect(await cloudList()).toMatchObject(shown);
    expect((await unwrap(cards().getCachedDeviceList())).devices).toMatchObject(shown);
  });

  test('has the device profiles with it, by which locks open without a network', async () => {
    publish('device', { MinAppVersion: '7.0' });
    const lock = device('0A01', 1000, { deviceProfileUrl: url('device') });
    await signIn(lock);
    await cloudList();
    simulated.world.phone.online = false;
    expect(await cards().getDeviceProfileByDeviceInfoImpl(lock)).toEqual({ MinAppVersion: '7.0' });
  });

  test('has its looks at once when the user is back', async () => {
    const row = device('0A01', 1000);
    await signIn(row);
    await cloudList();
    clearCache();
    await signIn(row);
    const { devices } = await unwrap(cards().getCachedDeviceList());
    expect(devices[0]?.uiProfile).toEqual({ DeviceHomeCard: { IsDisplayOnline: true } });
  });

  test('names a lock that nobody has named, both times the same', async () => {
    const air = { categoryLvL2Name: 'Sanitizer', extData: { macAddr: '' } };
    await signIn(
      device('0A01', 2000, { nickname: '' }),
      device('A001', 1000, { ...air, nickname: '' }),
    );
    await cloudList();
    const shown = ['Tolvin智能锁', ''];
    expect(await visit()).toEqual([shown, shown]);
  });

  test('leaves out the locks that were removed on this phone', async () => {
    await signIn(device('0a01', 1000), device('0A02', 2000));
    await removeLocalLock('0A01');
    expect(await visit()).toEqual([[], ['Door 0A02']]);
    expect(await visit()).toEqual([['Door 0A02'], ['Door 0A02']]);
    await resumeLocalLock('0A01');
    expect(await cloudList()).toHaveLength(2);
  });

  test('is kept once, however many ask for it at the same time', async () => {
    await signIn(device('0A01', 1000));
    await Promise.all([visit(), cloudList(), cloudList()]);
    expect(await DBUtils.getCardDeviceInfoHelper().getList()).toHaveLength(1);
  });
});

describe('what belongs to devices', () => {
  const user = () => new UserSettingDao(Config.getInstance().getAccount());
  const left = async () => ({
    cards: (await DBUtils.getCardDeviceInfoHelper().getList()).length,
    passwords: (await DBUtils.getTempPwdHelper().getAllLocks()).map(({ lockSn }) => lockSn),
    prompts: await user().getNoShowPowerSavePopDeviceList(),
  });

  beforeEach(async () => {
    await signIn(device('0A01', 1000));
    await cloudList();
    await keepPassword('0A01');
    await keepPassword('0B01');
    user().setNoShowPowerSavePopDeviceList(['id of 0A01', 'id of 0B01']);
  });

  test('goes with them', async () => {
    await cloudList();
    expect(await left()).toEqual({ cards: 1, passwords: ['0A01'], prompts: ['id of 0A01'] });
  });

  test.each([
    ['no list', { error: 'busy' }, 'failed', 1],
    ['nothing', undefined, [], 0],
  ])('stays when the cloud answers %s', async (_, data, answer, cards) => {
    const { passwords, prompts } = await left();
    faults(simulated.world).set('GET_LOCK_CARD_LIST', { code: 0, data });
    expect(await visit()).toEqual([['Door 0A01'], answer]);
    expect(await left()).toEqual({ cards, passwords, prompts });
  });

  test('never gets to the next user, whose list is not the former one either', async () => {
    const { world } = simulated;
    const asked = () => world.events.next('call', ({ title }) => title === 'GET_LOCK_CARD_LIST');
    await asked();
    faults(world).set('GET_LOCK_CARD_LIST', { delay: 20, times: 1 });
    const late = cards().getHomeCardDeviceList();
    await asked();
    clearCache();
    await signInAs('13800000002');
    await keepPassword('0B01');
    await late;
    expect(await left()).toEqual({ cards: 0, passwords: ['0B01'], prompts: [] });
  });
});

describe('profiles', () => {
  const isShown = async (row: Partial<DeviceRow> = {}) => {
    const device = { deviceModel: 'J2R', devId: '1', profileUTime: 1, uiProfileUrl: url('ui') };
    const profile = await cards().getUiProfileInternal({ ...device, ...row });
    return profile?.DeviceHomeCard?.IsDisplayOnline;
  };

  test('are downloaded once for each version', async () => {
    expect(await isShown()).toBe(true);
    publish('ui', { DeviceHomeCard: { IsDisplayOnline: false } });
    expect(await isShown()).toBe(true);
    expect(await isShown({ profileUTime: 2 })).toBe(false);
    expect(await isShown({ profileUTime: 2, uiProfileUrl: undefined })).toBe(false);
  });

  test('that are wrong leave the former ones in use until the next time', async () => {
    expect(await isShown()).toBe(true);
    publish('ui', ['Service unavailable']);
    expect(await isShown({ profileUTime: 2 })).toBe(true);
    publish('ui', { DeviceHomeCard: { IsDisplayOnline: false } });
    expect(await isShown({ profileUTime: 2 })).toBe(false);
  });

  test('lose only what is wrong in them', async () => {
    publish('features', [
      null,
      { Code: 'ShareUser', SupportVersions: 'all' },
      { Code: 'AIButler', SupportVersions: [{ MinVersion: 1.2 }, 'later'] },
    ]);
    publish('ui', { DeviceHomeCard: 'none', DeviceDetail: [{ size: 'SMALL', Functions: {} }, 5] });
    await signIn(device('0A01', 1000, { extData: { firmwareVersion: '1.1' } }));
    const [card] = await cloudList();
    expect(card).toMatchObject({ supportShareUser: true, supportAIButler: false });
    expect(card?.uiProfile).toEqual({ DeviceDetail: [{ size: 'SMALL' }] });
  });
});
