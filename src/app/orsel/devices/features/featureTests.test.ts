/*
 * Checks the answers that cards give about features, using the field names of the table in
 * `featureTests`. Each case makes its own card from a firmware version and profile entries, since
 * an answer once given stays with that card. The first group reads properties, the second calls
 * methods that may take a version or a record type, and the closing table asks `hasUnlockPeriod`
 * without a card.
 */
import { CardDeviceInfoModel } from '../CardDeviceInfoModel';
import type { Feature } from '../profiles/FeaturesProfile';
import type { featureFields } from './featureTests';
import { hasUnlockPeriod } from './unlockPeriod';

/**
 * One range for all version cases: 1.5.0 lies inside, 3.0.0 above, and 2.0.0 is expected to be
 * outside as well.
 */
const from1to2 = [{ MinVersion: '1.0.0', MaxVersion: '2.0.0' }];

function card(firmwareVersion: string, ...features: Feature[]): CardDeviceInfoModel {
  const made = new CardDeviceInfoModel({ extData: { firmwareVersion } });
  // `Object.assign` changes and returns the same model, so the prototype's getters and methods
  // remain available on the result.
  return Object.assign(made, { featuresProfile: features });
}

describe('features asked as fields', () => {
  // For `canDeleteAdminPassword`, the flag is read only if there are ranges and one includes the
  // firmware. So `false` without ranges still gives true, `false` with 1.5.0 in the range gives
  // false, and a profile without the entry gives true. `supportGifTheme` needs a `gif` part: an
  // empty `ThemeType` gives false even though no range excludes the firmware.
  test.each<[keyof typeof featureFields, Feature, string, unknown]>([
    // There or not
    ['supportWearKey', { Code: 'SmartWearUnlock' }, '', true],
    ['supportWearKey', { Code: 'FingerUnlock' }, '', false],
    // By the firmware
    ['supportShareUser', { Code: 'ShareUser' }, '', true],
    ['supportShareUser', { Code: 'ShareUser', SupportVersions: [] }, '', true],
    ['supportShareUser', { Code: 'ShareUser', SupportVersions: from1to2 }, '1.9', true],
    ['supportShareUser', { Code: 'ShareUser', SupportVersions: from1to2 }, '2.0.0', false],
    // Flags that count within the ranges
    ['supportShowShareUserButton', { Code: 'ShareUser', ShowShareUserButton: true }, '', true],
    [
      'supportShowShareUserButton',
      { Code: 'ShareUser', ShowShareUserButton: true, SupportVersions: from1to2 },
      '2.0.0',
      false,
    ],
    ['onlyAdminCanShareUser', { Code: 'ShareUser' }, '', false],
    [
      'canDeleteAdminPassword',
      { Code: 'UpdateUserPassword', CanDeleteAdminPassword: false },
      '1.5.0',
      true,
    ],
    [
      'canDeleteAdminPassword',
      { Code: 'UpdateUserPassword', CanDeleteAdminPassword: false, SupportVersions: from1to2 },
      '1.5.0',
      false,
    ],
    ['canDeleteAdminPassword', { Code: 'FingerUnlock' }, '', true],
    // What else an entry says
    ['remoteParameterSetVersion', { Code: 'RemoteParameterSet', Version: 2 }, '', 2],
    ['remoteParameterSetVersion', { Code: 'RemoteParameterSet', Version: 0 }, '', 1],
    ['supportH5TempPwd', { Code: 'Otp', Implementation: 'H5' }, '', true],
    ['isPRW7Solution', { Code: 'ArchitectureType', SubSolution: 'prw7' }, '', false],
    ['supportGifTheme', { Code: 'CustomTheme', ThemeType: {} }, '', false],
    [
      'supportGifTheme',
      { Code: 'CustomTheme', ThemeType: { gif: { SupportVersions: from1to2 } } },
      '1.0.0',
      true,
    ],
    [
      'shareUserNeedDeviceKeepAlive',
      { Code: 'MandatoryKeepAlive', CodeList: ['ShareUser'] },
      '',
      true,
    ],
    [
      'customThemeNeedDeviceKeepAlive',
      { Code: 'MandatoryKeepAlive', CodeList: ['ShareUser'] },
      '',
      false,
    ],
  ])('%s of %j with firmware "%s": %s', (name, feature, firmware, answer) => {
    // The card is new for each row, so two rows with the same property name can't see each other's
    // stored answer.
    expect(card(firmware, feature)[name]).toEqual(answer);
  });

  test('the first answer stays', () => {
    const lock = card('1.5.0', { Code: 'VoiceMessage', SupportVersions: from1to2 });
    // This read stores the answer. Without it, the same line after the changes would find no
    // profile and give false.
    expect(lock.supportVoiceMessage).toBe(true);
    lock.currentVersion = '3.0.0';
    lock.featuresProfile = null;
    expect(lock.supportVoiceMessage).toBe(true);
    // Answers are stored by name, so a property not read before is still checked against the
    // current, now null, profile.
    expect(lock.supportAIButler).toBe(false);
  });
});

describe('features asked with a version', () => {
  const fillLight: Feature = { Code: 'ScreenFillLight', SupportVersions: from1to2 };

  test('the firmware must be known for some', () => {
    expect(card('', { Code: 'UploadTheme' }).isSupportUploadTheme()).toBe(false);
    // The short version 1.0 is enough here, because the entry has no ranges to compare it with.
    expect(card('1.0', { Code: 'UploadTheme' }).isSupportUploadTheme()).toBe(true);
  });

  // An empty version is answered with false and not with undefined, which matters because only
  // undefined would be asked again.
  test.each(['3.0.0', ''])('the first caller decides, also with "%s"', (first) => {
    const lock = card('', fillLight);
    expect(lock.isSupportScreenFillLight(first)).toBe(false);
    expect(lock.isSupportScreenFillLight('1.5.0')).toBe(false);
    // Shows that the false above comes from the earlier call and not from the version, as the same
    // entry and version give true on a new card.
    expect(card('', fillLight).isSupportScreenFillLight('1.5.0')).toBe(true);
  });

  test('the last of several minimum versions counts', () => {
    const old: Feature = { Code: 'GlobalizationList', MinVersion: '1.0.0' };
    const late: Feature = { Code: 'GlobalizationList', MinVersion: '5.0.0' };
    expect(card('', old, late).isSupportGlobalization('3.0.0')).toBe(false);
    // Swapping the entries turns the answer round: the last minimum is now 1.0.0, which 3.0.0
    // reaches.
    expect(card('', late, old).isSupportGlobalization('3.0.0')).toBe(true);
    expect(card('', old).isSupportGlobalization('')).toBe(false);
  });

  test('a sanitizer that tells no version has what has no ranges', () => {
    const sanitizer = card('', { Code: 'IndepDispDisinfect' });
    // Null is treated like an empty version, and an entry without ranges includes every version.
    expect(sanitizer.indepDispDisinfect(null)).toBe(true);
    // False because the profile has no such entry, whatever the version.
    expect(sanitizer.supportVoiceAssistant('1.0.0')).toBe(false);
  });

  test('only named kinds of records carry a picture', () => {
    const lock = card('', { Code: 'DeviceDynamic', ShowPicOperationRecordType: [0, 18] });
    // Expects 0 and 18, which are listed, to give true and 1 to give false. These calls are not
    // cached, so one card can answer for several types.
    expect([0, 1, 18].map((type) => lock.getOptRecordShowPicture(type))).toEqual([
      true,
      false,
      true,
    ]);
    // An entry without the list gives false for a type instead of failing.
    expect(card('', { Code: 'DeviceDynamic' }).getOptRecordShowPicture(0)).toBe(false);
  });
});

test.each([
  ['10001', '1.30.10800', false],
  ['10003', '1.30.0', true],
  ['10003', '1.0.10706', true],
  ['10002', '1.28.10766', true],
  ['10002', '1.30.10766', false],
  ['10003', '1', false],
])('app %s with early firmware %s knows unlock periods: %s', (app, firmware, answer) => {
  const entry: Feature = { Code: 'SupportUnlockPeriod', SupportVersions: [{ MinVersion: '9.0' }] };
  // The entry must exist, but its range from 9.0 doesn't decide these rows. For app 10003, 1.30.0
  // and 1.0.10706 pass while the bare version 1 doesn't.
  expect(hasUnlockPeriod(entry, firmware, app)).toBe(answer);
  // A missing entry outweighs both app and firmware, so this is false for each row.
  expect(hasUnlockPeriod(undefined, firmware, app)).toBe(false);
});
