/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { lockTimeOffsetMs, saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { syncServerTime } from '@platform/serverTime';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { CreateTempPwdPage } from './CreateTempPwdPage';
import { startOfQuarterHour } from './startTime';
import { TempPwdHistoryPage } from './TempPwdHistoryPage';
import { TempPwdResultPage } from './TempPwdResultPage';
import { tempPasswords } from './tempPasswords';

const simulated = simulatedWorld();
const HOUR = 3_600_000;
const LOCK_PASSWORD = '246810';

afterEach(() => jest.restoreAllMocks());

/** Depends on the time, because of summer time. */
const timeZoneAt = (time: number) => -new Date(time).getTimezoneOffset() / 60;

async function signInWithLockInSameTimeZone() {
  const { generalLock, user } = createLockOwner(simulated.world);
  generalLock.lock.time.zone = timeZoneAt(Date.now());
  return { lock: generalLock.lock, lockInfo: await signInAndLoadCard(user, generalLock.deviceId) };
}

const start = timestampToDate(startOfQuarterHour(Date.now()));
/** `index: 1`: the password is valid for one hour. */
const create = (lockInfo: CardDeviceInfoModel, lockPassword: string, oneTime: 0 | 1 = 0) =>
  unwrap(tempPasswords(lockInfo).create(lockPassword, { start, index: 1, oneTime }));

test.each([
  ['even if the screen was open for an hour', 0],
  ["even if the phone's clock is fast", 2 * HOUR],
])('creates a password that is valid now, %s', async (_, phoneAheadMs) => {
  const { lock, lockInfo } = await signInWithLockInSameTimeZone();
  lock.time.offset = -phoneAheadMs;
  const { press, navigationCalls } = openScreen(CreateTempPwdPage, {
    lockInfo,
    managePwd: LOCK_PASSWORD,
  });
  syncServerTime(Date.now() - phoneAheadMs);
  const later = Date.now() + HOUR;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  lock.time.zone = timeZoneAt(later - phoneAheadMs);
  await press('生成临时密码');
  await waitUntil(() => navigationCalls.length > 0);
  const [, route, params] = navigationCalls[0] ?? [];
  expect(route).toBe('tempPwdResult');
  expect(typePassword(lock, (params as { tempPwdModel: TempPwdRow }).tempPwdModel.tempPwd)).toBe(
    true,
  );
});

test('shows the local time at the lock if the phone is in another time zone', async () => {
  const { lockInfo } = await signInWithLockInSameTimeZone();
  // Saves a time zone for the lock that is six hours ahead of the phone's.
  const { getTimezoneOffset } = Date.prototype;
  const timeZone = jest.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (
    this: Date,
  ) {
    return getTimezoneOffset.call(this) - 6 * 60;
  });
  saveLockTimeZone(lockInfo.lockSn);
  timeZone.mockRestore();
  const { press, waitForText, expectNavigation } = openScreen(CreateTempPwdPage, {
    lockInfo,
    managePwd: LOCK_PASSWORD,
  });
  await press('生成临时密码');
  const time = timestampToDate(Date.now() + 6 * HOUR);
  await waitForText(strings('createTempPwdPage.otherTimeZone', { time }));
  await press(strings('createTempPwdPage.createAnyway'));
  await expectNavigation('replace', 'tempPwdResult', expect.anything());
});

test("updates the lock's stored time offset when the app sets the lock's clock", async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' }, ({ time }) => {
    time.offset = -HOUR;
  });
  saveLockTimeZone(lock.serial);
  const previous = await lockTimeOffsetMs(lock.serial);
  const setLockClock = () => managedSettings().sendNetUpdateTimeXone(lock.time.zone);
  await managedLock().requests.sendAndWait(setLockClock, ble.BLE_P_CMD_SNTP_RET);
  expect((await lockTimeOffsetMs(lock.serial)) - previous).toBe(HOUR);
});

test("reveals a password in the history if the user enters the lock's password", async () => {
  const { lockInfo } = await signInWithLockInSameTimeZone();
  const { tempPwd, ...row } = await create(lockInfo, LOCK_PASSWORD);
  // Adds an expired password, which is shown above the valid one.
  const effectiveTime = new Date(Date.now() - 2 * HOUR);
  await DBUtils.getTempPwdHelper().save({ ...row, tempPwd: '111*****1111', effectiveTime });
  const { press, waitForText } = openScreen(TempPwdHistoryPage, { lockInfo });
  const enterPassword = async (digits: string) => {
    for (const digit of digits) {
      await press(digit);
    }
  };
  await waitForText('111*****1111');
  // Reveals the valid password, because the button of the expired one is disabled.
  await press('查看');
  await enterPassword('000000');
  await waitForText('用户密码错误');
  await press('重试');
  await enterPassword(LOCK_PASSWORD);
  await waitForText((tempPwd.match(/.{4}/g) ?? []).join(' '));
});

test('warns if the same one-time password was created before', async () => {
  const { world } = simulated;
  const lock = world.lock();
  const account = world.account('13800000001').addDevices(lock);
  const lockInfo = await signInAndLoadCard(world.signIn(account), lock.cardRow().deviceId);
  const openNewPassword = async () => {
    const tempPwdModel = await create(lockInfo, '135790', 1);
    return openScreen(TempPwdResultPage, { lockName: lockInfo.name, tempPwdModel });
  };
  const first = await openNewPassword();
  // "One-time password: yes"
  await first.waitForText('是');
  await first.press('复制');
  const { text } = await world.events.next('clipboard');
  expect(text).toContain(lockInfo.name);
  expect(text).toMatch(/，仅可使用一次$/);
  expect(screen.queryByText(/^此一次性密码已创建过/)).toBeNull();
  first.unmount();
  await (await openNewPassword()).waitForText(/^此一次性密码已创建过/);
});
