import { bytesToHex } from '@noble/hashes/utils.js';
import { syncServerTime } from '@platform/serverTime';
import { BleConstant } from './BleConstant';
import { BleService } from './BleService';
import { DataReader } from './protocol/DataReader';
import { readSanitizerFrame } from './protocol/sanitizerFrame';
import { readCleaningTimes } from './records/CleaningTimes';
import type { ShutdownTask } from './records/ShutdownTask';
import { type SanitizerLocalController, sanitizers } from './SanitizerLocalController';
import { sanitizerManagement } from './SanitizerManagement';
import { checkPowerOffTimeIsConflict, checkPowerOnTimeIsConflict } from './taskConflicts';

const weekdays = [0, 1, 1, 1, 1, 1, 0];
const noDays = [0, 0, 0, 0, 0, 0, 0];

/** `effectType` 2: enabled. `taskType` 2: turns the sanitizer on and off. */
const task: ShutdownTask = {
  index: 3,
  effectType: 2,
  taskType: 2,
  powerOnHour: 7,
  powerOnMinute: 30,
  powerOffHour: 22,
  powerOffMinute: 0,
  week: weekdays,
  isRepeat: 1,
};

/** Disinfections at 7:00 (disabled), 12:00 and 20:00, and cleaning from 2:00 to 4:00. */
const currentTimes = readCleaningTimes(
  new DataReader(Uint8Array.of(0, 7, 30, 1, 12, 45, 1, 20, 60, 2, 4, 1)),
);

const saturday = (hour: number, minute = 0) => new Date(2027, 0, 2, hour, minute, 9);

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  syncServerTime(Date.now());
});

type Command = (sanitizer: SanitizerLocalController) => Promise<unknown>;

// The last two columns are the code and the payload of the command.
test.each<[string, Command, number, string]>([
  ['the power-off command', (sanitizer) => sanitizer.shutDown(), 100, '01'],
  ["the server's time", (sanitizer) => sanitizer.setDeviceTime(), 101, 'eb070102150509'],
  ['the power-on setting', (sanitizer) => sanitizer.setPowerUpAutoTurnOn(1), 68, '0102'],
  [
    'two disinfections',
    (sanitizer) => sanitizer.setAutoDisinfectAndAutoCleanTime([8, 20], 45, 2, 4),
    109,
    '01082d 01142d 00002d 0204',
  ],
  [
    'new cleaning hours with the current disinfections',
    (sanitizer) => sanitizer.setAutoCleanTime(currentTimes, 3, 5),
    109,
    '00071e 010c2d 01143c 0305',
  ],
  [
    'a weekly task',
    (sanitizer) => sanitizer.setAutoShutdownSetting(task),
    38,
    '0302 02 071e 1600 be',
  ],
  [
    'a one-time task',
    (sanitizer) => sanitizer.setAutoShutdownSetting({ ...task, week: noDays, isRepeat: 0 }),
    38,
    '0302 02 071e 1600 00',
  ],
  [
    'a network name truncated in the middle of a character',
    (sanitizer) => sanitizer.sendNetworkInfo('网'.repeat(11), 'pass', 3),
    33,
    `${'e7bd91'.repeat(10)}e7bd 70617373${'00'.repeat(60)} 03`,
  ],
])('sends %s', async (_, command, code, payload) => {
  // The phone's clock is a day behind.
  jest.setSystemTime(new Date(2027, 0, 1, 20));
  syncServerTime(saturday(21, 5).getTime());
  const send = jest.spyOn(BleService.prototype, 'sendData').mockResolvedValue();
  // The sanitizer accepts the phone, so commands are sent over Bluetooth.
  sanitizerManagement.onReceiveSanitizerData({
    cmd: BleConstant.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK,
    data: { retCode: 0 },
    msgType: BleConstant.MSG_TYPE.BLE,
  });
  await command(sanitizers());
  sanitizerManagement.reset();
  const frame = readSanitizerFrame(Uint8Array.from(send.mock.lastCall?.[0] ?? []));
  expect([frame.command, bytesToHex(frame.payload)]).toEqual([code, payload.replace(/\s/g, '')]);
});

const at = (hour: number, minute = 0) => hour * 60 + minute;
const once = { week: noDays, isRepeat: 0 };
const onSunday = [1, 0, 0, 0, 0, 0, 0];
const onSaturday = [0, 0, 0, 0, 0, 0, 1];

// After the name: whether a power-on at 22:00 conflicts with `task`, the weekdays of the power-on, and the
// changes to `task`.
test.each<[string, boolean, number[] | undefined, Partial<ShutdownTask>]>([
  ['same weekday', true, [0, 0, 0, 1, 0, 0, 0], {}],
  ['different weekdays', false, [1, 0, 0, 0, 0, 0, 1], {}],
  ['disabled task', false, weekdays, { effectType: 1 }],
  ['task without power-off', false, weekdays, { taskType: 0 }],
  ['one minute apart', false, weekdays, { powerOffMinute: 1 }],
  // It is Saturday, 22:00, so a one-time task for 22:00 runs tomorrow.
  ['both once', true, undefined, once],
  ['power-on once, power-off every Sunday', true, noDays, { week: onSunday }],
  ['power-on once, power-off every Saturday', false, noDays, { week: onSaturday }],
  ['power-on every Sunday, power-off once', true, onSunday, once],
])(
  'checks whether power-on conflicts with power-off (%s): %s',
  (_, hasConflict, powerOnWeek, changes) => {
    jest.setSystemTime(saturday(22));
    const tasks = [{ ...task, ...changes }];
    expect(checkPowerOnTimeIsConflict(powerOnWeek, at(22), tasks)).toBe(hasConflict);
    expect(tasks).toEqual([{ ...task, ...changes }]);
  },
);

test('finds a power-off that conflicts with a power-on later today', () => {
  jest.setSystemTime(saturday(7, 29));
  const tasks = [{ ...task, ...once }];
  expect(checkPowerOffTimeIsConflict(onSaturday, at(7, 30), tasks)).toBe(true);
  expect(checkPowerOffTimeIsConflict(onSunday, at(7, 30), tasks)).toBe(false);
  expect(checkPowerOffTimeIsConflict(onSaturday, at(22), tasks)).toBe(false);
});
