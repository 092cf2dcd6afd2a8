import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import { BleConstant as ble } from './BleConstant';
import { encodeSanitizerFrame, readSanitizerFrame } from './protocol/sanitizerFrame';
import { readSanitizerAnswer, type SanitizerAnswer } from './SanitizerMessage';

const bytes = (hex: string) => hexToBytes(hex.replace(/\s/g, ''));
const hex = (frame: ArrayLike<number>) => bytesToHex(Uint8Array.from(frame));
const zeros = (count: number) => '00'.repeat(count);
const ascii = (text: string, length = text.length) =>
  hex(new TextEncoder().encode(text)) + zeros(length - text.length);

test.each([
  ['no payload', 97, '', '5aa5 0300 6100 61'],
  ['a time', 101, 'e8070102030405', '5aa5 0a00 6301 65 e8070102030405'],
  ['a checksum that overflows', 114, 'ff'.repeat(258), `5aa5 0501 7001 72 ${'ff'.repeat(258)}`],
])('writes and reads a frame with %s', (_, command, payload, frame) => {
  expect(hex(encodeSanitizerFrame(command, bytes(payload)))).toBe(hex(bytes(frame)));
  expect(readSanitizerFrame(bytes(frame))).toEqual({ command, payload: bytes(payload) });
});

test.each([
  ['empty data', '', 'is null'],
  ['wrong start bytes', 'a55a 0300 6100 61', 'startWith'],
  ['an incomplete header', '5aa5 0000', 'dataLength'],
  ['a truncated frame', '5aa5 0a00 6301 65 e807010203', 'dataLength'],
  ['two frames at once', '5aa5 0300 6100 61'.repeat(2), 'dataLength'],
  ['a wrong checksum', '5aa5 0400 6100 61 01', 'sum'],
])('rejects %s', (_, frame, reason) => {
  expect(() => readSanitizerFrame(bytes(frame))).toThrow(reason);
});

const basicStatus = '01 02 64 2c01 01 03 00 05';
const accessoryReadings = '02 2003 f401 01 02 03 00 01 0a00 01 00 04 01 02';

// Each row has the code of an answer, the data after its return code, and the parsed data.
test.each<[string, number, string, object]>([
  [
    'the status of old firmware',
    225,
    basicStatus,
    {
      systemInfo: {
        workIndictingLampStatus: 1,
        accessory: 0,
        pm2_5PollutionValue: undefined,
        systemState: ble.DEVICE_STATE.CONNECTED,
        TVOCCO2CH2OIsValid: 1,
        supportHazeRemoval: 1,
        mode: 1,
        chargeStatus: 2,
        batteryValue: 100,
        pm2_5Value: 300,
        screenState: 1,
        ionicState: 3,
        timingState: 0,
        languageCode: 5,
      },
    },
  ],
  [
    'the status of new firmware',
    225,
    `${basicStatus} 00 01 01 ${accessoryReadings} 03 01 00 02 01 01 00`,
    {
      systemInfo: {
        workIndictingLampStatus: 0,
        ionicHeadKeepOut: 1,
        tofState: 1,
        accessory: 2,
        CO2Value: 800,
        TVOCValue: 500,
        TVOCPollutionValue: 3,
        TVOCExceedStandard: 1,
        CH2OValue: 10,
        fanLevel: 4,
        strainerState: 1,
        networkState: 2,
        systemState: ble.DEVICE_STATE.POWER_ON,
        doNotDisturbState: 1,
        TVOCCO2CH2OIsValid: 0,
        showStrainerTipType: 2,
        l5TableScreenState: 1,
        voiceAssistantState: 1,
        supportHazeRemoval: 0,
      },
    },
  ],
  [
    'an unknown power state',
    225,
    `${basicStatus} 00 01 01 ${accessoryReadings} 07 01`,
    { systemInfo: { systemState: 7 } },
  ],
  [
    'the version of a sanitizer without an accessory',
    232,
    '8102000a',
    {
      upDataInfo: {
        deviceVersion: '129.2.10',
        iVersion: 10,
        type: 0x8102,
        major: 129,
        minor: 2,
        sanitizerVersion: { intVersion: 0x8102000a - 2 ** 32 },
        accessoryVersion: undefined,
      },
    },
  ],
  [
    'the versions of the sanitizer and its accessory',
    232,
    '0102000a 01000100',
    { upDataInfo: { deviceVersion: '1.2.10', accessoryVersion: { deviceVersion: '1.0.256' } } },
  ],
  ['the confirmation of a firmware chunk', 242, '01 2c01', { pageType: 1, tag: 300 }],
  ['a random code', 250, '0aff00', { randomCode: '0AFF00' }],
  [
    'factory parameters',
    209,
    [
      ...['0102 0a05', '01020304', '05060708', '090a0b0c', 'ab12cd34ef56', '1f'.repeat(16)],
      ...['2e'.repeat(19), '010203040506', '01020304', '3d'.repeat(12), ascii(' R-M3 ')],
    ].join(''),
    {
      dAppVer: '1.2.A5',
      vkmOsVer: '1.2.3.4',
      uiVer: '5.6.7.8',
      entAppVer: '9.10.11.12',
      deviceMac: 'AB:12:CD:34:EF:56',
      vkmSn: '1F'.repeat(16),
      entSn: '2E'.repeat(19),
      entVersion: '1.2.3.4.5.6',
      bleVersion: '1.2.3.4',
      deviceSn: '3D'.repeat(12),
      deviceModel: 'R-M3',
    },
  ],
  [
    'truncated factory parameters',
    209,
    '0100001f 0102',
    { dAppVer: '1.0.01F', vkmOsVer: '1.2', deviceMac: '', deviceSn: '', deviceModel: '' },
  ],
  [
    'disinfection times of older firmware, which sends no `disinfectStatus`',
    236,
    '01081e 010c1e 00001e 0204',
    {
      firstDisinfectTime: 8,
      secondDisinfectTime: 12,
      thirdDisinfectStatus: 0,
      thirdDisinfectDuration: 30,
      autoCleanStartTime: 2,
      autoCleanEndTime: 4,
      disinfectStatus: -1,
    },
  ],
  [
    'the usage counters',
    233,
    'ffffffff 01000000 02000000 0300',
    { ionicTime: 2 ** 32 - 1, systemTime: 1, degassingTime: 2, rechargeTime: 3 },
  ],
  [
    'an interrupted upgrade',
    247,
    `01000000 0a000201 ${ascii('normal.bin', 32)} e6000000`,
    { upgradeRecord: { status: 1, pkgVersion: 0x0102000a, fileName: 'normal.bin', offset: 230 } },
  ],
  ['an empty upgrade record', 247, zeros(44), { upgradeRecord: { status: 0, fileName: '' } }],
  [
    'authentication data',
    176,
    `${'ab'.repeat(16)} 01 00f1536500`,
    { localAuthKey: 'AB'.repeat(16), isActive: 1, activeTime: 0x6553f100, hadBond: 0 },
  ],
  // `hadBond` is only read if the data has exactly 22 bytes. Here it has 23.
  [
    'authentication data of an unexpected length',
    176,
    `${'ab'.repeat(16)} 01 00f153650000`,
    { hadBond: undefined },
  ],
  [
    'a page of Wi-Fi networks',
    160,
    `01 02 00 ${ascii('Home', 32)} 3c 03 ${ascii('Gar')}`,
    {
      dataType: 1,
      total: 2,
      index: 0,
      wifiList: [
        { hotSpotName: 'Home', rssi: -60, authMode: 3 },
        { hotSpotName: 'Gar', rssi: 0, authMode: 0 },
      ],
    },
  ],
  // Unless the first byte is 1, the other bytes are ignored.
  [
    'an answer without networks',
    160,
    '00 02 00',
    { dataType: 0, total: 0, index: 0, wifiList: [] },
  ],
  [
    "the accessory's Wi-Fi network",
    162,
    `${ascii('Home', 32)}${zeros(64)}03`,
    { wifiInfo: { hotSpotName: 'Home', hotSpotPwd: '', authMode: 3 } },
  ],
  [
    'scheduled tasks',
    167,
    '03 02 02 07 1e 16 00 85',
    {
      taskList: [
        {
          index: 3,
          effectType: 2,
          taskType: 2,
          powerOnHour: 7,
          powerOnMinute: 30,
          powerOffHour: 22,
          powerOffMinute: 0,
          week: [1, 0, 1, 0, 0, 0, 0],
          isRepeat: 1,
        },
      ],
    },
  ],
  ['an empty task list', 167, '', { taskList: [] }],
])('reads %s', (_, cmd, data, expected) => {
  const answer = readSanitizerAnswer(cmd, bytes(`0000${data}`));
  expect(answer).toMatchObject({ cmd, data: { retCode: 0, ...expected } });
});

test.each<[string, number, string, SanitizerAnswer | undefined]>([
  ['a refusal without data', 250, '0212', { cmd: 250, data: { retCode: 4610 } }],
  ['an acknowledgement', 226, '', { cmd: 226, data: { retCode: 0 } }],
  ['a status without data', 225, '0000', undefined],
  ['an unknown answer', 245, '0000 01', undefined],
])('handles %s', (_, cmd, payload, answer) => {
  expect(readSanitizerAnswer(cmd, bytes(payload))).toEqual(answer);
});
