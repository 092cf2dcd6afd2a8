/*
 * Pins down the byte layouts exchanged with the lock, in both directions. Encoders get sample
 * records and their output is compared as hex; `readLockMessage` gets hex payloads and its result
 * is compared with the expected fields. The shared samples for a new key, a key record and a
 * configuration keep related cases consistent. The last test joins both directions: it parses a
 * user and encodes the same record again.
 */
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import { dataBLE } from './dataBLE';
import { type LockMessage, readLockMessage } from './LockMessage';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { clockBytes } from './protocol/lockClock';
import { LockSysConfig } from './records/LockSysConfig';
import { LockUserRecord, newUserBytes, userEditBytes } from './records/LockUserRecord';
import type { NewKeyInfo } from './records/NewKeyInfo';

/**
 * Spaces are removed first, so the tables can group digits by field.
 */
const bytes = (hex: string) => hexToBytes(hex.replace(/\s/g, ''));
const hex = (payload: ArrayLike<number>) => bytesToHex(Uint8Array.from(payload));
/**
 * `count` is in bytes, not digits: `zeros(2)` is "0000".
 */
const zeros = (count: number) => '00'.repeat(count);

// `LockDateTime` depends on the current time.
beforeAll(() => jest.useFakeTimers());
afterAll(() => jest.useRealTimers());

/** Messages contain the bytes of the serial number in reverse order. */
const serial = 'AB12CD34EF56AB78';
/**
 * `keyAuthFlag` is 9 although all four flags are false. The two sources thus give different bytes,
 * 00 and 09, and the cases with and without `lockSn` show which one was used.
 */
const newKey: NewKeyInfo = {
  lockSn: serial,
  lockUserId: 3,
  admin: false,
  timered: false,
  forbidden: false,
  loss: false,
  rssiBase: 0,
  keyAuthFlag: 9,
  keyType: 1,
  // cad6bbfa in GBK.
  displayName: '手机',
};

/**
 * Starts from a real instance, so fields that a case doesn't name keep the defaults of the class.
 */
function config(fields: Partial<LockSysConfig>) {
  return Object.assign(new LockSysConfig(), fields);
}

function user(fields: Partial<LockUserRecord>) {
  return Object.assign(new LockUserRecord(), fields);
}

/**
 * Lengths count UTF-8 bytes, not characters: "家" is one character but three bytes, and "pä" is two
 * characters but also three bytes.
 */
const wifi = config({ hotspot: { hotSpotName: '家', hotSpotPwd: 'pä', authMode: 2 } });
/**
 * The missing password must still be announced with length 0, as in 09 00 01 00 61.
 */
const openWifi = config({ hotspot: { hotSpotName: 'a', authMode: 0 } });
/**
 * Taking the methods out of the object works only because none of them uses `this`.
 */
const { getAuthKeyData, setLockSetParam, getNetTimeXone } = dataBLE;

// Zone -5 is 5 shifted left by three, 0x28, plus the sign bit 0x80, which gives a8. The clock runs
// from seconds to year, with day and month counted from zero: 12 February is 0b 01, and 2020 is e4
// 07, low byte first. Eight Chinese characters take two bytes each in GBK and fill the 16-byte
// name without a closing zero.
test.each<[string, ArrayLike<number>, string]>([
  ['time zone +8', [getNetTimeXone(8)], '40'],
  ['time zone -5', [getNetTimeXone(-5)], 'a8'],
  ['a clock time', clockBytes(new Date(2020, 1, 12, 14, 5).getTime()), '00050e0b01e407'],
  [
    'this phone as a key',
    getAuthKeyData(ble.SELECT_AUTH_SELF_PHONE, newKey),
    `01 78ab56ef34cd12ab 00 cad6bbfa${zeros(12)} 03 00`,
  ],
  [
    'a key without a lock serial number, whose flags are in `keyAuthFlag`',
    getAuthKeyData(ble.SELECT_AUTH_CARD, { ...newKey, lockSn: null, keyAuthFlag: 9 }),
    `00 ${zeros(8)} 09 cad6bbfa${zeros(12)} 03 00`,
  ],
  ['a password as an empty payload', getAuthKeyData(ble.SELECT_AUTH_PWD, newKey), ''],
  [
    'a network with a non-ASCII name and password',
    setLockSetParam(ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING, wifi),
    '09 02 03 03 e5aeb6 70c3a4',
  ],
  [
    'an open network',
    setLockSetParam(ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING, openWifi),
    '09 00 01 00 61',
  ],
  [
    'a new user with a name of 16 bytes',
    newUserBytes(user({ lockUserId: 4, userName: '一二三四五六七八', logDisable: true })),
    '04 04 00 d2bbb6fec8fdcbc4cee5c1f9c6dfb0cb',
  ],
  [
    'a renamed user with a name of 16 bytes',
    userEditBytes(user({ lockUserId: 4, authFlag: 12 }), { name: '一二三四五六七八' }),
    '04 00 0c d2bbb6fec8fdcbc4cee5c1f9c6dfb0cb',
  ],
])('encodes %s', (_, payload, expected) => {
  // Comparing hex strings instead of arrays makes a differing byte easy to find in the failure
  // message.
  expect(hex(payload)).toBe(expected.replace(/\s/g, ''));
});

/** The fields in the order of `readSysConfig`. */
const configuration = [
  '0000',
  '00050e0b01e407',
  zeros(5),
  'ff 00',
  '78ab56ef34cd12ab',
  '01 1a 72100000',
  '40',
  '00 00 00000000',
  'a8',
  '0000',
  '0248',
  '1d',
  '02 03 02 e5aeb6 7031',
].join('');

/**
 * Values to trace in the bytes above: version 01 1a 72100000 is 1, 26 and 0x1072 = 4210. The
 * unlock modes 1d are binary 11101, so only bit 1, the fingerprint, is off. The network's two
 * length bytes come back as `ssidLen` and `passwordLen`.
 */
const parsedConfiguration: Partial<LockSysConfig> = {
  lockSn: serial,
  battery: 255,
  currentVersion: '1.26.4210',
  newVersion: '0.0.0',
  updFlag: 64,
  openSound: false,
  wifiEnable: true,
  initSet: true,
  thiefPry: true,
  openUserPwd: true,
  fingerEnable: false,
  cardEnable: true,
  backPhoneEnable: true,
  hotspot: { hotSpotName: '家', hotSpotPwd: 'p1', authMode: 2, ssidLen: 3, passwordLen: 2 },
};

/**
 * The ID is stored backwards, so it reads 030FF6F5F4F3F2F1, and its prefix 030F marks an Android
 * phone in `keyTypeOf`. Then come flags 04, the padded name, user 3 and signal value d8 = 216.
 */
const key = `f1f2f3f4f5f60f03 04 cad6bbfa${zeros(12)} 03 d8`;
/**
 * Shared by the key list and the result of adding a key, which contain the same record. Flag byte
 * 4 has only bit 2 set, hence `forbidden` without `admin`.
 */
const keyFields = {
  keyAuthFlag: 4,
  forbidden: true,
  admin: false,
  displayName: '手机',
  lockUserId: 3,
};

// Columns: name, command code of `PeripheralBleConstant`, payload, expected data.
test.each<[string, number, string, unknown]>([
  // `zeros(93)` fills the rest of the network's field.
  [
    'a complete configuration',
    18,
    `${configuration}${zeros(93)}03`,
    { ...parsedConfiguration, sysVolume: 3 },
  ],
  [
    'a configuration without a volume',
    18,
    `${configuration}${zeros(93)}`,
    { ...parsedConfiguration, sysVolume: undefined },
  ],
  ['a configuration that ends after the network', 18, configuration, parsedConfiguration],
  [
    'a clock that was never set, whose year 2000 becomes 2019',
    18,
    configuration.replace('e407', 'd007'),
    {
      timeZone: { timeStamp: new Date(2019, 1, 12, 14, 5).getTime(), timeZone: -5 },
    },
  ],
  [
    'a user without a name, and skips an incomplete record',
    82,
    `0000 05 00 10${zeros(16)} 00010203 0600`,
    [{ lockUserId: 5, userName: '', pwdEnable: true, logDisable: true, fingerCount: 3 }],
  ],
  [
    'a user name that fills its field',
    82,
    `0000 05 00 08 ${'cad6bbfa'.repeat(4)} 00000000`,
    [{ userName: '手机手机手机手机', logDisable: false }],
  ],
  ['a list of keys', 2, `0000 ${key}`, [{ keyId: '030FF6F5F4F3F2F1', rssi: 216, ...keyFields }]],
  [
    'the result of adding a key',
    10,
    `0700 00 ${key}`,
    {
      taskId: 7,
      retCode: 0,
      // ID of the new key
      lockSn: '030FF6F5F4F3F2F1',
      keyType: 2,
      rssiBase: 216,
      ...keyFields,
    },
  ],
  ['the refusal to add a key', 10, '0700 b3', { taskId: 7, retCode: 179 }],
  [
    'a list of networks, and skips an incomplete one',
    20,
    '0000 03 0000 ce0203e5aeb6 b00001',
    [{ rssi: -50, authMode: 2, hotSpotName: '家' }],
  ],
  ['a refusal that ends after its result code', 84, 'a001', { retCode: 416, lockUserId: 0 }],
  [
    "the deletion of the user who owned this phone's key",
    88,
    '0000 01',
    { retCode: 0, admCurPhoneDel: 1 },
  ],
  ['a four-byte number', 194, 'ffffffff', 0xffffffff],
  [
    'a network time west of UTC',
    28,
    '0000 a8 00050e0b01e407',
    {
      retCode: 0,
      timeZone: -5,
      timeStamp: new Date(2020, 1, 12, 14, 5).getTime(),
    },
  ],
  ['a serial number after other bytes', 131, 'ffff 78ab56ef34cd12ab', serial],
  ['a missing serial number', 131, 'ffff', ''],
])('parses %s', (_, cmd, payload, data) => {
  // Numbers have the low byte first: a001 is 0x01a0 = 416. A network's signal byte is signed, so
  // ce is 206 - 256 = -50, while the one in a key record stays unsigned.
  const message = readLockMessage(cmd, bytes(payload));
  // Extra fields are tolerated, so a row lists just what it is about. Arrays must still have equal
  // length, which proves that incomplete records were dropped.
  expect(message).toMatchObject({ cmd, data });
});

// An answer that is refused, empty or cut short yields undefined rather than a partly filled
// message. Code 133 differs: it has no payload by design and is still reported.
test.each<[string, number, string, LockMessage | undefined]>([
  ['returns only the code of a message without payload', 133, '', { cmd: 133 }],
  ['ignores a refused configuration', 18, '6a00', undefined],
  ['ignores an answer without payload', 162, '', undefined],
  ['ignores an incomplete answer', 162, '0000 01', undefined],
])('%s', (_, cmd, payload, message) => {
  // `toEqual` is stricter than the match above: an unexpected field with a value would fail here.
  expect(readLockMessage(cmd, bytes(payload))).toEqual(message);
});

test('sends the name bytes back unchanged if the user is not renamed', () => {
  // 0xff can't begin a GBK character, so decoding this name and encoding it again would not
  // restore its bytes. The edit must therefore reuse the bytes that were received.
  const record = `07 01 08 ff41${zeros(14)} 00000000`;
  const message = readLockMessage(82, bytes(`0000${record}`));
  // The check of `cmd` narrows the type to a user list. If parsing fails, `stored` is undefined
  // and the expectation below fails instead of throwing.
  const [stored] = message?.cmd === 82 ? message.data : [];
  // Only the flag byte differs, 08 becoming 0c. The four bytes after the name are not sent back.
  expect(stored && hex(userEditBytes(stored, { authFlag: 12 }))).toBe(`07010cff41${zeros(14)}`);
});
