import type { WarningRecordRow } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { alarms } from '@orsel/foundation/constants/alarms';
import { strings } from '@orsel/i18n/strings';
import { withMd5Value } from '@orsel/lockfamilies/withMd5Value';
import { type DeviceDynamicRecord, type PlainTextKey, RecordType } from './DeviceDynamicRecord';

const { GENERAL_LOCK_WARNING_TYPE: alarm } = alarms;
const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

type Alarm = readonly [name: PlainTextKey, icon: number];

const known: Readonly<Record<number, Alarm | undefined>> = {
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

/** On locks that read the veins of a finger. */
const ofVeins: typeof known = {
  [alarm.FINGER_ERR_ALARM]: [
    'lockDynamicPage.warningRecordVeinTryUnlockFrozenTitle',
    icon.fingerVeinWarning,
  ],
  [alarm.FINGER_THREAT_ALARM]: [
    'lockDynamicPage.warningRecordVeinThreatTitle',
    icon.fingerVeinHoldingWarning,
  ],
};

/** Newer firmware does not tell what was tried in vain until the lock froze. */
const frozen: Alarm = ['lockDynamicPage.warningRecordTryUnlockFrozenTitle', icon.freezeWarning];
const attempts: ReadonlySet<number> = new Set([
  alarm.FINGER_ERR_ALARM,
  alarm.PASSWORD_ERR_ALARM,
  alarm.NFC_ERR_ALARM,
  alarm.FACE_ERR_ALARM,
]);

const { LOW_BATERRY_ALARM_SUBTYPE: power, BATTERY_CHANGE_SUBTYPE: supply } = alarm;

/** On locks with a backup battery. */
const batteries: typeof known = {
  [power.MAIN_BATT_LOW]: ['lockDynamicPage.warningRecordBatteryLowTitle', icon.lowPowerWarning],
  [power.AUXILIARY_BATT_LOW]: [
    'lockDynamicPage.warningRecordBackupBatteryLowTitle',
    icon.lowBackupPowerWarning,
  ],
  [power.MAIN_BATT_LOW_AND_AUXILIARY_NORMAL]: [
    'lockDynamicPage.warningRecordMainBatteryLowTitle',
    icon.lowPowerWarning,
  ],
  [power.MAIN_BATT_LOW_AND_AUXILIARY_LOW]: [
    'lockDynamicPage.warningRecordMainBatteryLowAndBackupBatteryLowTitle',
    icon.lowBackupPowerWarning,
  ],
  [power.OUTLET_POWERED_OFF_SWITCH_AUXILIARY_BATT]: [
    'lockDynamicPage.warningRecordPowerOffTitle',
    icon.outletPowerOutWarning,
  ],
  [power.OUTLET_POWERED_OFF_ANT_AUXILIARY_BATT_LOW]: [
    'lockDynamicPage.warningRecordPowerOffAndBackupBatteryLowTitle',
    icon.outletPowerOutWarning,
  ],
};

/** Alarms that say only by their subtype what they are about. */
const bySubtype: Readonly<Record<number, typeof known | undefined>> = {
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
  [alarm.BATTERY_CHANGE]: {
    [supply.BACKUP_BATTERY_POWER_SUPP]: [
      'lockDynamicPage.warningRecordPowerModeChangeUseBackupTitle',
      icon.mainBattWarning,
    ],
    [supply.MAIN_BATTERY_POWER_SUPP]: [
      'lockDynamicPage.warningRecordPowerModeChangeUserMainTitle',
      icon.backupBattWarning,
    ],
    [supply.MAIN_AND_BACKUP_BATT]: [
      'lockDynamicPage.warningRecordPowerModeNormalTitle',
      icon.mainAndBackupBattNormal,
    ],
  },
};

function alarmOf(type: number, subtype: number, card: CardDeviceInfoModel): Alarm | undefined {
  if (attempts.has(type) && card.isSupportUnifiedFreezeAlarm(card.currentVersion)) {
    return frozen;
  }
  if (type === alarm.LOW_BATERRY_ALARM && card.supportBackupBattery) {
    return batteries[subtype] ?? known[type];
  }
  return (card.supportFingerVeinKey && ofVeins[type]) || known[type];
}

/** The cloud writes numbers as texts too. */
const numberOf = (value: number | string | null | undefined) =>
  (value ?? '') === '' ? undefined : Number(value);

/** A notification brings less of an alarm than the cloud's lists. */
export type RaisedAlarm = Pick<WarningRecordRow, 'alarmType' | 'triggerTime'> &
  Partial<WarningRecordRow>;

/** Alarms that the app doesn't know are left out. */
export function disposeWarningRecord(
  rows: readonly RaisedAlarm[],
  card: CardDeviceInfoModel,
): DeviceDynamicRecord[] {
  return withMd5Value(
    rows.flatMap((row) => {
      const alarmType = Number(row.alarmType);
      const subtype = numberOf(row.subtype);
      const group = bySubtype[alarmType];
      const told = group
        ? group[subtype ?? Number.NaN]
        : alarmOf(alarmType, subtype ?? Number.NaN, card);
      if (!told && !group) {
        return [];
      }
      const [name, iconType] = told ?? [];
      return {
        ...row,
        alarmType,
        subtype,
        detectStatus: numberOf(row.detectStatus),
        imageUrl: row.alarmUrl,
        videoUrl: row.alarmVideoUrl,
        title: '',
        name: name ? strings(name) : '',
        iconType,
        recordType: RecordType.ALARM,
        time: Math.floor(row.triggerTime),
      };
    }),
  );
}
