import { measureFastestRun } from '@orsel/testing/measureFastestRun';
import { openDatabase } from '@platform/database';
import { databaseFiles, databaseKey } from '@platform/simulated/databaseFiles';
import { setWorld } from '@platform/simulated/world';
import { BaseException } from '../errors/BaseException';
import { ApiCacheModel } from './ApiCacheModel';
import type { CardToStore } from './CardDeviceInfoHelper';
import { DBUtils } from './DBUtils';
import { LockHomeDetailModel } from './LockHomeDetailModel';
import { LockInfoModel } from './LockInfoModel';
import { TempPwdModel } from './TempPwdModel';

// Each test gets a new simulated phone without stored data.
let worlds = 0;
beforeEach(async () => {
  worlds += 1;
  setWorld({ id: `database-${worlds}`, simulator: '' });
  await DBUtils.init('42');
});
afterEach(() => DBUtils.closeAllHelper());

const timeAt = (hour: number) => new Date(2024, 4, 1, hour);

function password(lockSn: string, createTime: Date): TempPwdModel {
  return Object.assign(new TempPwdModel(), {
    userId: '42',
    lockSn,
    tempPwd: '12****78',
    randomB: 3,
    counter: '28401234',
    duration: 2,
    extend: '0',
    effectiveTime: createTime,
    createTime,
    timeLimit: '1小时',
    tempPwdType: 0,
    inputPwd: true,
  });
}

function card(index: number): CardToStore {
  return {
    devId: `dev-${index}`,
    categoryLvL1Name: 'Home',
    categoryLvL2Name: 'Smartlock',
    deviceId: `device-${index}`,
    sn: index.toString(16).padStart(16, '0'),
    deviceModel: 'J2',
    architectureType: 'General',
    name: `门锁 ${index} 🔑`,
    master: index % 2 === 0,
    connectType: 1,
    featuresProfileUrl: 'https://media.quillmarsh.test/features.json',
    uiProfileUrl: 'https://media.quillmarsh.test/ui.json',
    profileUTime: 1700000000000,
    extDataString: JSON.stringify({ batteryValue: 80, online: 1, showType: 0, status: 0, door: 1 }),
    deviceProfileUrl: '',
  };
}

const daoError = (message: string) =>
  expect.objectContaining({ code: BaseException.DAO_ERROR, displayMessage: message });

describe('users', () => {
  test('keeps data separate when another user signs in without a sign-out', async () => {
    await DBUtils.getTempPwdHelper().save(password('0A1B', timeAt(10)));
    const helper = DBUtils.getTempPwdHelper();
    await DBUtils.init('43');
    expect(await helper.getAllLocks()).toEqual([]);
    await DBUtils.init('42');
    expect(await helper.getAllLocks()).toHaveLength(1);
  });

  test('closes the database even if the user signs out while it is opening', async () => {
    const opening = DBUtils.init('43');
    await DBUtils.closeAllHelper();
    await opening;
    expect(DBUtils.realm).toBeNull();
    await expect(DBUtils.getTempPwdHelper().getList('0A1B')).rejects.toEqual(
      daoError('TempPwdHelper getList write is err '),
    );
    await expect(DBUtils.getCardDeviceInfoHelper().saveAll([])).rejects.toEqual(
      daoError('CardDeviceInfoHelper save write is err , deviceModels -> '),
    );
  });

  test('rejects a path as database name', async () => {
    await expect(DBUtils.init('../42')).rejects.toThrow('must be a file name');
  });
});

describe('damage, deletion and migration', () => {
  const overwriteAll = (bytes: Buffer) => bytes.fill(7);
  /** SQLite stores the rows after the first page. */
  const overwriteRows = (bytes: Buffer) => bytes.fill(7, 4096);
  const changeColumnName = (bytes: Buffer) => {
    bytes.write('?', bytes.indexOf('timeLimit'));
    return bytes;
  };

  test.each([
    ['all bytes are overwritten', overwriteAll, () => DBUtils.repair()],
    ['the rows are overwritten', overwriteRows, () => DBUtils.repair()],
    // The query itself repairs the database.
    ['a query finds overwritten rows', overwriteRows, undefined],
    ['a column name is wrong', changeColumnName, () => DBUtils.repair()],
  ])('replaces only the damaged file if %s', async (_, damage, repair) => {
    await DBUtils.getTempPwdHelper().save(password('0A1B', timeAt(10)));
    await DBUtils.closeAllHelper();
    const bytes = await databaseFiles().read(databaseKey('realm/42'));
    await databaseFiles().write(databaseKey('realm/43'), damage(Buffer.from(bytes ?? [])));

    await DBUtils.init('43');
    await repair?.();
    expect(await DBUtils.getTempPwdHelper().getAllLocks()).toEqual([]);
    await DBUtils.getTempPwdHelper().save(password('0C2D', timeAt(10)));
    await DBUtils.init('42');
    expect(await DBUtils.getTempPwdHelper().getList('0A1B')).toHaveLength(1);
  });

  test('deletes all data except unsent requests, and can store new data afterwards', async () => {
    await DBUtils.init('43');
    const request = new ApiCacheModel('/api/mobile/sn', 'POST', '{}', '{}', 0, timeAt(10));
    await DBUtils.getApiCacheHelper().save(request);
    await DBUtils.getTempPwdHelper().save(password('0A1B', timeAt(10)));
    await DBUtils.init('42');
    await DBUtils.getTempPwdHelper().save(password('0A1B', timeAt(10)));
    await DBUtils.deleteRealm();
    expect(await DBUtils.getTempPwdHelper().getAllLocks()).toEqual([]);
    await DBUtils.init('43');
    expect(await DBUtils.getApiCacheHelper().getList()).toHaveLength(1);
    expect(await DBUtils.getTempPwdHelper().getAllLocks()).toEqual([]);
    await DBUtils.getTempPwdHelper().save(password('0A1B', timeAt(11)));
    await DBUtils.closeAllHelper();
    await DBUtils.deleteRealm();
    expect(DBUtils.realm).toBeNull();
    await DBUtils.init('42');
    expect(await DBUtils.getTempPwdHelper().getAllLocks()).toEqual([]);
  });

  test('keeps all rows when the schema version increases', async () => {
    const lock = { id: 0, lockSn: '0A1B', D1Lock: true };
    await DBUtils.getLockHelper().save(Object.assign(new LockInfoModel(), lock));
    await DBUtils.getTempPwdHelper().save({ ...password('0A1B', timeAt(10)), inputPwd: false });
    await DBUtils.getCardDeviceInfoHelper().save(card(1));
    await DBUtils.closeAllHelper();
    const writable: { schemaVersion: number } = DBUtils;
    jest.replaceProperty(writable, 'schemaVersion', writable.schemaVersion + 1);
    await DBUtils.init('42');
    expect(await DBUtils.getLockHelper().getList()).toMatchObject([lock]);
    expect(await DBUtils.getTempPwdHelper().getAllLocks()).toMatchObject([{ inputPwd: false }]);
    expect(await DBUtils.getCardDeviceInfoHelper().getList()).toEqual([card(1)]);
  });

  test('migrates rows from an older schema version', async () => {
    const old = await openDatabase('realm/44');
    await old.run('CREATE TABLE "LockInfoModel" ("id" INTEGER PRIMARY KEY, "lockSn" TEXT, "old")');
    await old.run('INSERT INTO "LockInfoModel" VALUES (0, ?, 1), (1, ?, 1)', ['0A1B', '0C2D']);
    await old.run('PRAGMA user_version = 26');
    await old.close();
    await DBUtils.init('44');
    expect(await DBUtils.getLockHelper().getList()).toEqual([
      expect.objectContaining({ id: 0, lockSn: '0A1B', D1Lock: false, connectType: 0, name: null }),
      expect.objectContaining({ id: 1, lockSn: '0C2D', D1Lock: false }),
    ]);
  });
});

describe('tables', () => {
  test('lists the passwords of a lock newest first, and deletes old ones', async () => {
    const helper = DBUtils.getTempPwdHelper();
    const sqlInjection = '0A" OR "1"="1';
    for (const hour of [10, 11, 9]) {
      await helper.save(password('0A1B', timeAt(hour)));
    }
    await helper.save(password(sqlInjection, timeAt(10)));
    const notYetValid = password('0C2D', timeAt(9));
    await helper.save({ ...notYetValid, effectiveTime: timeAt(12) });
    const hours = async () =>
      (await helper.getList('0A1B')).map(({ createTime }) => createTime.getHours());

    expect(await hours()).toEqual([11, 10, 9]);
    expect(await helper.getList(sqlInjection)).toHaveLength(1);
    // Keeps the password of 0C2D, which is as old as the deleted one, but isn't valid yet.
    await helper.deleteByDaysAgo(timeAt(10));
    expect(await hours()).toEqual([11, 10]);
    await helper.delete(sqlInjection);
    expect(await helper.getList('0C2D')).toHaveLength(1);
  });

  test('creates two rows with different IDs when a request is saved twice', async () => {
    const helper = DBUtils.getApiCacheHelper();
    const request = new ApiCacheModel('/api/mobile/sn', 'POST', '{}', '{}', 0, timeAt(10));
    const first = await helper.save(request);
    const second = await helper.save(request);
    expect(first).toEqual({
      id: expect.stringMatching(/^[\da-f]{8}-[\da-f]{4}-1[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/),
      url: '/api/mobile/sn',
      method: 'POST',
      paramsData: '{}',
      headers: '{}',
      resultType: 0,
      createTime: timeAt(10),
      refreshEventData: null,
    });
    expect(request.id).toBe(second.id);
    expect(await helper.getList()).toEqual([first, second]);
    await helper.delete(first.id);
    expect(await helper.getList()).toEqual([second]);
  });

  test('replaces a row with the same key, and rejects a row without a required field', async () => {
    const details = DBUtils.getLockDetailHelper();
    await details.save(Object.assign(new LockHomeDetailModel(), { lockSn: '0A1B', power: 80 }));
    await details.save(
      Object.assign(new LockHomeDetailModel(), { lockSn: '0A1B', power: 70, online: true }),
    );
    expect(await details.getLockHomeDetail('0A1B')).toEqual([
      expect.objectContaining({ power: 70, online: true, door: null }),
    ]);
    const withoutSerial = new LockInfoModel(0, 'Front door');
    await expect(DBUtils.getLockHelper().save(withoutSerial)).rejects.toEqual(
      daoError('LockInfoHelper save write is err , lockModel -> '),
    );
  });

  test('lists actions newest first until they are reported', async () => {
    const helper = DBUtils.getUserActionHelper();
    for (const timestamp of [100, 300, 200]) {
      await helper.save({ actionType: 'A0100', data: '{}', timestamp, status: 0 });
    }
    await helper.save({ actionType: 'A0200', timestamp: 50, status: 0 });
    const unreported = async (type: string) =>
      (await helper.getDataByActionType(type)).map(({ timestamp }) => timestamp);

    expect(await unreported('A0100')).toEqual([300, 200, 100]);
    await helper.updateStatus('A0100', 200);
    expect(await unreported('A0100')).toEqual([300, 200]);
    expect(await helper.getList()).toHaveLength(3);
  });

  test('reads 500 device cards in less than 50 ms', async () => {
    const helper = DBUtils.getCardDeviceInfoHelper();
    const cards = Array.from({ length: 500 }, (_, index) => card(index));
    await helper.saveAll(cards);
    expect(await helper.getList()).toEqual(cards);

    expect(await measureFastestRun(() => helper.getList())).toBeLessThan(50);
    expect(await helper.getDeviceInfoBySn(`${cards[7]?.sn}`)).toEqual([cards[7]]);

    await helper.replaceAll(cards.slice(0, 2));
    expect(await helper.getList()).toEqual(cards.slice(0, 2));
  });
});
