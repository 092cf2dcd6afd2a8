import type { WarningRecordRow } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { alarms } from '@orsel/foundation/constants/alarms';
import { strings } from '@orsel/i18n/strings';
import { withReactKeys } from '@orsel/lockfamilies/withReactKeys';
import { type DeviceDynamicRecord, type RecordTextKey, RecordType } from './DeviceDynamicRecord';

const { GENERAL_LOCK_WARNING_TYPE: alarm } = alarms;
const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

type Alarm = readonly [textKey: RecordTextKey, icon: number];

const alarmTexts: Readonly<Record<number, Alarm | undefined>> = {
  [alarm.FINGER_ERR_ALARM]: [
    'lockDynamicPage.warningRecordFingerTryUnlockFrozenTitle',
    icon.fingerWarning,
  ],
  [alarm.PASSWORD_ERR_ALARM]: [
    'lockDynamicPage.warningRecordPasswordTryUnlockFrozenTitle',
    icon.pwdWarning,
  ],
  [alarm.NFC_ERR_ALARM]: [
    'lockDynamicPage.warningRecordCardTryUnlockFrozenTitle',
    icon.cardWarning,
  ],
  [alarm.FACE_ERR_ALARM]: [
    'lockDynamicPage.warningRecordFaceTryUnlockFrozenTitle',
    icon.faceWarning,
  ],
  [alarm.SPY_ERR_ALARM]: [
    'lockDynamicPage.warningRecordSmartLockPryingTitle',
    icon.thiefPryWarning,
  ],
  [alarm.MKEY_ERR_ALARM]: [
    'lockDynamicPage.warningRecordMechanicalKeyTryUnlockFrozenTitle',
    icon.keyOpenWarning,
  ],
  [alarm.LOW_BATERRY_ALARM]: ['lockDynamicPage.warningRecordBatteryLow', icon.lowPowerWarning],
  [alarm.PASSWORD_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordPasswordThreatTitle',
    icon.pwdHoldingWarning,
  ],
  [alarm.FINGER_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordFingerThreatTitle',
    icon.fingerHoldingWarning,
  ],
  [alarm.LOCK_UNUSUAL]: [
    'lockDynamicPage.warningRecordLockNotClosedTitle',
    icon.lockUnusualWarning,
  ],
  [alarm.STAY_TAKE_ALARM]: ['lockDynamicPage.warningRecordSomeoneStayOutTitle', icon.stayWarning],
  [alarm.PALM_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordPalmThreatTitle',
    icon.palmHoldingWarning,
  ],
  [alarm.ONE_KEY_CARE_ALARM]: ['lockDynamicPage.guardRecordSomeoneLeaveTitle', icon.stayWarning],
  [alarm.LOCK_UPDATE_READY]: [
    'lockDynamicPage.warningRecordLockUpgradeTitle',
    icon.lockUpgradeWarning,
  ],
};

const veinAlarmTexts: typeof alarmTexts = {
  [alarm.FINGER_ERR_ALARM]: [
    'lockDynamicPage.warningRecordVeinTryUnlockFrozenTitle',
    icon.fingerVeinWarning,
  ],
  [alarm.FINGER_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordVeinThreatTitle',
    icon.fingerVeinHoldingWarning,
  ],
};

/**
 * After several failed attempts, a lock "freezes": it refuses further attempts for a while. For some locks,
 * the text is the same for all kinds of keys.
 */
const unifiedFreezeAlarm: Alarm = [
  'lockDynamicPage.warningRecordTryUnlockFrozenTitle',
  icon.freezeWarning,
];
const freezeAlarms: ReadonlySet<number> = new Set([
  alarm.FINGER_ERR_ALARM,
  alarm.PASSWORD_ERR_ALARM,
  alarm.NFC_ERR_ALARM,
  alarm.FACE_ERR_ALARM,
]);

const { LOW_BATERRY_ALARM_SUBTYPE: lowBattery, BATTERY_CHANGE_SUBTYPE: powerSupply } = alarm;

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
  [alarm.ARM_STATUS_ILLEGAL_UNLOCK]: {
    [alarm.ARM_STATUS_ALARM_SUBTYPE.electronic]: [
      'lockDynamicPage.warningRecordIllegalElectronicUnlockTitle',
      icon.armElectronicWarning,
    ],
    [alarm.ARM_STATUS_ALARM_SUBTYPE.mechanicalKey]: [
      'lockDynamicPage.warningRecordIllegalMechanicalUnlockTitle',
      icon.armMechanicalKeyWarning,
    ],
  },
  [alarm.LOCK_BODY_ALARM]: {
    [alarm.LOCK_BODY_ALARM_SUBTYPE.CLOSE_FAILED]: [
      'lockDynamicPage.warningRecordLockFailedTitle',
      icon.lockBodyCloseWarning,
    ],
    [alarm.LOCK_BODY_ALARM_SUBTYPE.OPEN_FAILED]: [
      'lockDynamicPage.warningRecordUnlockFailedTitle',
      icon.lockBodyOpenWarning,
    ],
  },
  // The warning icons show the battery that isn't in use.
  [alarm.BATTERY_CHANGE]: {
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

function findAlarm(type: number, subtype: number, card: CardDeviceInfoModel): Alarm | undefined {
  if (freezeAlarms.has(type) && card.isSupportUnifiedFreezeAlarm(card.currentVersion)) {
    return unifiedFreezeAlarm;
  }
  if (type === alarm.LOW_BATERRY_ALARM && card.supportBackupBattery) {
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

/** Omits alarms of an unknown type. If only the subtype is unknown, the row may have no text. */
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
        : findAlarm(alarmType, subtype ?? Number.NaN, card);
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
