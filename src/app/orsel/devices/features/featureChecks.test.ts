/*
 * Tests the feature checks through a real card, so that the tables, the rules and the caching of
 * `CardWithFeatures` are exercised together. `card` builds a model from a firmware version and a
 * list of profile entries, and the tests then read its properties or call its methods. Results
 * stick to the card object, so a test that needs a fresh answer makes a new card. The last table
 * calls `hasUnlockPeriod` directly, because it also varies the app.
 */
import { CardDeviceInfoModel } from '../CardDeviceInfoModel';
import type { Feature } from '../profiles/FeaturesProfile';
import type { featureFields } from './featureChecks';
import { hasUnlockPeriod } from './unlockPeriod';

/**
 * The tests expect the lower end to be included and the upper end not: 1.0.0 and 1.9 are in, 2.0.0
 * is out.
 */
const from1to2 = [{ MinVersion: '1.0.0', MaxVersion: '2.0.0' }];

function card(firmwareVersion: string, ...features: Feature[]): CardDeviceInfoModel {
  // The profile has to be in place before the first read, because a property read earlier would
  // keep the result it had without these entries.
  const device = new CardDeviceInfoModel({ extData: { firmwareVersion } });
  return Object.assign(device, { featuresProfile: features });
}

describe('feature properties', () => {
  // Each row names a property, the only profile entry, the firmware and the expected result. An
  // empty firmware still passes where the entry has no ranges or an empty list of them. A
  // `Version` of 0 gives 1 because the check falls back with `||`, not `??`.
  test.each<[keyof typeof featureFields, Feature, string, unknown]>([
    ['supportWearKey', { Code: 'SmartWearUnlock' }, '', true],
    ['supportWearKey', { Code: 'FingerUnlock' }, '', false],
    ['supportShareUser', { Code: 'ShareUser' }, '', true],
    ['supportShareUser', { Code: 'ShareUser', SupportVersions: [] }, '', true],
    ['supportShareUser', { Code: 'ShareUser', SupportVersions: from1to2 }, '1.9', true],
    ['supportShareUser', { Code: 'ShareUser', SupportVersions: from1to2 }, '2.0.0', false],
    ['supportShowShareUserButton', { Code: 'ShareUser', ShowShareUserButton: true }, '', true],
    [
      'supportShowShareUserButton',
      { Code: 'ShareUser', ShowShareUserButton: true, SupportVersions: from1to2 },
      '2.0.0',
      false,
    ],
    ['onlyAdminCanShareUser', { Code: 'ShareUser' }, '', false],
    // `CanDeleteAdminPassword: false` has no effect without version ranges.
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
    ['remoteParameterSetVersion', { Code: 'RemoteParameterSet', Version: 2 }, '', 2],
    ['remoteParameterSetVersion', { Code: 'RemoteParameterSet', Version: 0 }, '', 1],
    ['supportH5TempPwd', { Code: 'Otp', Implementation: 'H5' }, '', true],
    // The check is case-sensitive.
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
  ])('%s for %j with firmware "%s": %s', (name, feature, firmware, result) => {
    expect(card(firmware, feature)[name]).toEqual(result);
  });

  test('keep their first result', () => {
    const lock = card('1.5.0', { Code: 'VoiceMessage', SupportVersions: from1to2 });
    expect(lock.supportVoiceMessage).toBe(true);
    // Both changes would make a new check fail: 3.0.0 is outside the range, and a null profile has
    // no entries. The stored true survives them, while `supportAIButler`, first read afterwards,
    // is worked out from the null profile.
    lock.currentVersion = '3.0.0';
    lock.featuresProfile = null;
    expect(lock.supportVoiceMessage).toBe(true);
    expect(lock.supportAIButler).toBe(false);
  });
});

describe('feature methods', () => {
  const fillLight: Feature = { Code: 'ScreenFillLight', SupportVersions: from1to2 };

  test('some require a known firmware version', () => {
    // The entry has no ranges, so only the empty firmware version makes this false.
    expect(card('', { Code: 'UploadTheme' }).isSupportUploadTheme()).toBe(false);
    expect(card('1.0', { Code: 'UploadTheme' }).isSupportUploadTheme()).toBe(true);
  });

  test.each(['3.0.0', ''])(
    'some always return the result of their first call, here with version "%s"',
    (firstVersion) => {
      const lock = card('', fillLight);
      // Both first versions give false, 3.0.0 for being out of range and '' for being no version.
      // That false is stored, so 1.5.0 gets it too, although the new card below shows that 1.5.0
      // is supported.
      expect(lock.isSupportScreenFillLight(firstVersion)).toBe(false);
      expect(lock.isSupportScreenFillLight('1.5.0')).toBe(false);
      expect(card('', fillLight).isSupportScreenFillLight('1.5.0')).toBe(true);
    },
  );

  test('some use the last entry if the profile lists a feature twice', () => {
    const older: Feature = { Code: 'GlobalizationList', MinVersion: '1.0.0' };
    const newer: Feature = { Code: 'GlobalizationList', MinVersion: '5.0.0' };
    // The order of the entries decides: with 5.0.0 last, 3.0.0 is too low, and with 1.0.0 last it
    // is high enough.
    expect(card('', older, newer).isSupportGlobalization('3.0.0')).toBe(false);
    expect(card('', newer, older).isSupportGlobalization('3.0.0')).toBe(true);
    // An empty version fails before it is compared with the minimum.
    expect(card('', older).isSupportGlobalization('')).toBe(false);
  });

  test('some need no version if the feature has no version ranges', () => {
    const sanitizer = card('', { Code: 'IndepDispDisinfect' });
    expect(sanitizer.indepDispDisinfect(null)).toBe(true);
    // A version doesn't help if the profile lacks the entry.
    expect(sanitizer.supportVoiceAssistant('1.0.0')).toBe(false);
  });

  test('tell which record types have a picture', () => {
    const lock = card('', { Code: 'DeviceDynamic', ShowPicOperationRecordType: [0, 18] });
    // Type 0 is in the list and must count, so the check looks for membership and not for a truthy
    // type.
    expect([0, 1, 18].map((type) => lock.getOptRecordShowPicture(type))).toEqual([
      true,
      false,
      true,
    ]);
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
])('supports unlock periods in app %s with firmware %s: %s', (app, firmware, result) => {
  // The profile lists none of these versions, but the app's variants 10002 and 10003 support some anyway.
  const entry: Feature = { Code: 'SupportUnlockPeriod', SupportVersions: [{ MinVersion: '9.0' }] };
  // The version range starts at 9.0, so no firmware here gets its true from the profile. App 10001
  // gets false even with 1.30.10800, and 10002 gets true for 1.28.10766 but false for 1.30.10766.
  expect(hasUnlockPeriod(entry, firmware, app)).toBe(result);
  // Without an entry the result is false, even for the app and firmware pairs that pass above.
  expect(hasUnlockPeriod(undefined, firmware, app)).toBe(false);
});
