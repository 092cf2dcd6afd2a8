import type { WarningRecordRow } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { alarms } from '@orsel/foundation/constants/alarms';
import { strings } from '@orsel/i18n/strings';
import { withReactKeys } from '@orsel/lockfamilies/withReactKeys';
import { type DeviceDynamicRecord, type RecordTextKey, RecordType } from './DeviceDynamicRecord';

const { GENERAL_LOCK_WARNING_TYPE: alarmTypes } = alarms;
const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

type TextAndIcon = readonly [textKey: RecordTextKey, icon: number];

const alarmTexts: Readonly<Record<number, TextAndIcon | undefined>> = {
  [alarmTypes.FINGER_ERR_ALARM]: [
    'lockDynamicPage.warningRecordFingerTryUnlockFrozenTitle',
    icon.fingerWarning,
  ],
  [alarmTypes.PASSWORD_ERR_ALARM]: [
    'lockDynamicPage.warningRecordPasswordTryUnlockFrozenTitle',
    icon.pwdWarning,
  ],
  [alarmTypes.NFC_ERR_ALARM]: [
    'lockDynamicPage.warningRecordCardTryUnlockFrozenTitle',
    icon.cardWarning,
  ],
  [alarmTypes.FACE_ERR_ALARM]: [
    'lockDynamicPage.warningRecordFaceTryUnlockFrozenTitle',
    icon.faceWarning,
  ],
  [alarmTypes.SPY_ERR_ALARM]: [
    'lockDynamicPage.warningRecordSmartLockPryingTitle',
    icon.thiefPryWarning,
  ],
  [alarmTypes.MKEY_ERR_ALARM]: [
    'lockDynamicPage.warningRecordMechanicalKeyTryUnlockFrozenTitle',
    icon.keyOpenWarning,
  ],
  [alarmTypes.LOW_BATERRY_ALARM]: ['lockDynamicPage.warningRecordBatteryLow', icon.lowPowerWarning],
  [alarmTypes.PASSWORD_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordPasswordThreatTitle',
    icon.pwdHoldingWarning,
  ],
  [alarmTypes.FINGER_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordFingerThreatTitle',
    icon.fingerHoldingWarning,
  ],
  [alarmTypes.LOCK_UNUSUAL]: [
    'lockDynamicPage.warningRecordLockNotClosedTitle',
    icon.lockUnusualWarning,
  ],
  [alarmTypes.STAY_TAKE_ALARM]: [
    'lockDynamicPage.warningRecordSomeoneStayOutTitle',
    icon.stayWarning,
  ],
  [alarmTypes.PALM_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordPalmThreatTitle',
    icon.palmHoldingWarning,
  ],
  [alarmTypes.ONE_KEY_CARE_ALARM]: [
    'lockDynamicPage.guardRecordSomeoneLeaveTitle',
    icon.stayWarning,
  ],
  [alarmTypes.LOCK_UPDATE_READY]: [
    'lockDynamicPage.warningRecordLockUpgradeTitle',
    icon.lockUpgradeWarning,
  ],
};

const veinAlarmTexts: typeof alarmTexts = {
  [alarmTypes.FINGER_ERR_ALARM]: [
    'lockDynamicPage.warningRecordVeinTryUnlockFrozenTitle',
    icon.fingerVeinWarning,
  ],
  [alarmTypes.FINGER_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordVeinThreatTitle',
    icon.fingerVeinHoldingWarning,
  ],
};

/**
 * After several failed attempts, a lock "freezes": it refuses further attempts for a while. For some locks,
 * the text is the same for all kinds of keys.
 */
const unifiedFreezeAlarm: TextAndIcon = [
  'lockDynamicPage.warningRecordTryUnlockFrozenTitle',
  icon.freezeWarning,
];
const freezeAlarms: ReadonlySet<number> = new Set([
  alarmTypes.FINGER_ERR_ALARM,
  alarmTypes.PASSWORD_ERR_ALARM,
  alarmTypes.NFC_ERR_ALARM,
  alarmTypes.FACE_ERR_ALARM,
]);

const { LOW_BATERRY_ALARM_SUBTYPE: lowBattery, BATTERY_CHANGE_SUBTYPE: powerSupply } = alarmTypes;

/** Texts by subtype, for locks with a backup battery. */
const batteryAlarmTexts: typeof alarmTexts = {
  [lowBattery.MAIN_BATT_LOW]: [
    'lockDynamicPage.warningRecordBatteryLowTitle',
    icon.lowPowerWarning,
  ],
  [lowBattery.AUXILIARY_BATT_LOW]: [
    'lockDynamicPage.warningRecordBackupBatteryLowTitle',
    icon.lowBackupPowerWarning,
  ],
  [lowBattery.MAIN_BATT_LOW_AND_AUXILIARY_NORMAL]: [
    'lockDynamicPage.warningRecordMainBatteryLowTitle',
    icon.lowPowerWarning,
  ],
  [lowBattery.MAIN_BATT_LOW_AND_AUXILIARY_LOW]: [
    'lockDynamicPage.warningRecordMainBatteryLowAndBackupBatteryLowTitle',
    icon.lowBackupPowerWarning,
  ],
  [lowBattery.OUTLET_POWERED_OFF_SWITCH_AUXILIARY_BATT]: [
    'lockDynamicPage.warningRecordPowerOffTitle',
    icon.outletPowerOutWarning,
  ],
  [lowBattery.OUTLET_POWERED_OFF_ANT_AUXILIARY_BATT_LOW]: [
    'lockDynamicPage.warningRecordPowerOffAndBackupBatteryLowTitle',
    icon.outletPowerOutWarning,
  ],
};

const textsBySubtype: Readonly<Record<number, typeof alarmTexts | undefined>> = {
  [alarmTypes.ARM_STATUS_ILLEGAL_UNLOCK]: {
    [alarmTypes.ARM_STATUS_ALARM_SUBTYPE.electronic]: [
      'lockDynamicPage.warningRecordIllegalElectronicUnlockTitle',
      icon.armElectronicWarning,
    ],
    [alarmTypes.ARM_STATUS_ALARM_SUBTYPE.mechanicalKey]: [
      'lockDynamicPage.warningRecordIllegalMechanicalUnlockTitle',
      icon.armMechanicalKeyWarning,
    ],
  },
  [alarmTypes.LOCK_BODY_ALARM]: {
    [alarmTypes.LOCK_BODY_ALARM_SUBTYPE.CLOSE_FAILED]: [
      'lockDynamicPage.warningRecordLockFailedTitle',
      icon.lockBodyCloseWarning,
    ],
    [alarmTypes.LOCK_BODY_ALARM_SUBTYPE.OPEN_FAILED]: [
      'lockDynamicPage.warningRecordUnlockFailedTitle',
      icon.lockBodyOpenWarning,
    ],
  },
  // The warning icons show the battery that isn't in use.
  [alarmTypes.BATTERY_CHANGE]: {
    [powerSupply.BACKUP_BATTERY_POWER_SUPP]: [
      'lockDynamicPage.warningRecordPowerModeChangeUseBackupTitle',
      icon.mainBattWarning,
    ],
    [powerSupply.MAIN_BATTERY_POWER_SUPP]: [
      'lockDynamicPage.warningRecordPowerModeChangeUserMainTitle',
      icon.backupBattWarning,
    ],
    [powerSupply.MAIN_AND_BACKUP_BATT]: [
      'lockDynamicPage.warningRecordPowerModeNormalTitle',
      icon.mainAndBackupBattNormal,
    ],
  },
};

function findTextAndIcon(
  type: number,
  subtype: number,
  card: CardDeviceInfoModel,
): TextAndIcon | undefined {
  if (freezeAlarms.has(type) && card.isSupportUnifiedFreezeAlarm(card.currentVersion)) {
    return unifiedFreezeAlarm;
  }
  if (type === alarmTypes.LOW_BATERRY_ALARM && card.supportBackupBattery) {
    return batteryAlarmTexts[subtype] ?? alarmTexts[type];
  }
  return (card.supportFingerVeinKey && veinAlarmTexts[type]) || alarmTexts[type];
}

/** The cloud may send numbers as strings. */
const toNumber = (value: number | string | null | undefined) =>
  (value ?? '') === '' ? undefined : Number(value);

/** An alarm from the cloud, or from a notification, which contains fewer fields. */
export type RaisedAlarm = Pick<WarningRecordRow, 'alarmType' | 'triggerTime'> &
  Partial<WarningRecordRow>;

/**
 * Prepares alarms for display, without those of unknown types. If the type is in `textsBySubtype`, but the
 * subtype isn't, the text is empty.
 */
export function disposeWarningRecord(
  rows: readonly RaisedAlarm[],
  card: CardDeviceInfoModel,
): DeviceDynamicRecord[] {
  return withReactKeys(
    rows.flatMap((row) => {
      const alarmType = Number(row.alarmType);
      const subtype = toNumber(row.subtype);
      const subtypeTexts = textsBySubtype[alarmType];
      // `NaN` matches no subtype.
      const match = subtypeTexts
        ? subtypeTexts[subtype ?? Number.NaN]
        : findTextAndIcon(alarmType, subtype ?? Number.NaN, card);
      if (!match && !subtypeTexts) {
        return [];
      }
      const [textKey, iconType] = match ?? [];
      return {
        ...row,
        alarmType,
        subtype,
        detectStatus: toNumber(row.detectStatus),
        imageUrl: row.alarmUrl,
        videoUrl: row.alarmVideoUrl,
        title: '',
        name: textKey ? strings(textKey) : '',
        iconType,
        recordType: RecordType.ALARM,
        time: Math.floor(row.triggerTime),
      };
    }),
  );
}
