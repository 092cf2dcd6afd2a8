/*
 * Turns a status record into cells for ion strength, PM2.5 and battery, which both the detection
 * panel and the status panel use. Each cell accepts an undefined status and then shows `UNKNOWN`
 * above its usual label. With a status, the PM2.5 cell gets its level and number from the readings
 * module and its text and color from the air levels.
 */
import { Icon, type IconName } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';
import { BleConstant as ble } from '../../../logic/BleConstant';
import type { SystemInfo } from '../../../logic/records/SystemInfo';
import { airLevelText, pm25Color } from './airLevels';
import { Cell, UNKNOWN } from './Cell';
import { pm25Level, pm25Text } from './readings';

interface StatusCellProps {
  status: SystemInfo | undefined;
}

/**
 * A state that isn't listed gives no key. `IonCell` then passes an undefined value to `Cell`, not
 * `UNKNOWN`, which stands for a missing status only.
 */
const ionTextKeys: Readonly<Record<number, StringKey>> = {
  [ble.IONIC_POWER_OFF]: 'sanitizerDeviceDetailPage.ionicStateClose',
  [ble.IONIC_POWER_WEAK]: 'sanitizerDeviceDetailPage.ionicStateWeak',
  [ble.IONIC_POWER_NORMAL]: 'sanitizerDeviceDetailPage.ionicStateModerate',
  [ble.IONIC_POWER_STRONG]: 'sanitizerDeviceDetailPage.ionicStateStrength',
};

export function IonCell({ status }: StatusCellProps) {
  const textKey = status && ionTextKeys[status.ionicState];
  const label = strings('sanitizerDeviceDetailPage.ionicStrengthTxt');
  return <Cell value={status ? textKey && strings(textKey) : UNKNOWN} label={label} />;
}

export function Pm25Cell({ status }: StatusCellProps) {
  const label = strings('sanitizerDeviceDetailPage.PM25Txt');
  if (!status) {
    return <Cell isWide value={UNKNOWN} label={label} />;
  }
  // Text and dot color share this level, so they can't disagree. For example, a value of 120
  // without a level from the firmware exceeds 50 and 100, which gives level 2: light pollution and
  // `#F9A01E`.
  const level = pm25Level(status);
  return (
    <Cell
      isWide
      value={airLevelText(level)}
      dotColor={pm25Color(level)}
      label={`${label}: ${pm25Text(status)}`}
    />
  );
}

/**
 * Must stay in descending order, because `BatteryCell` takes the first entry whose limit is
 * exceeded. The limits themselves are excluded: 91 gives `battery`, but 90 gives `battery80`.
 */
const batteryIcons: readonly (readonly [number, IconName])[] = [
  [90, 'battery'],
  [70, 'battery80'],
  [50, 'battery60'],
  [30, 'battery40'],
  [10, 'battery20'],
];

export function BatteryCell({ status }: StatusCellProps) {
  if (!status) {
    return <Cell value={UNKNOWN} label={strings('sanitizerDeviceDetailPage.batteryPower')} />;
  }
  const { batteryValue, chargeStatus } = status;
  // At 10 percent or less, no entry matches. The empty array keeps the destructuring from
  // throwing, and the icon falls back to `batteryOutline`.
  const [, icon] = batteryIcons.find(([minPercent]) => batteryValue > minPercent) ?? [];
  const picture = (
    <View>
      <Icon name={icon ?? 'batteryOutline'} />
      {chargeStatus !== ble.CHARGE_STATUS.NO_CHARGING && (
        <View style={styles.charging}>
          <Icon name="lightningBolt" size={14} color={COLOR.COLOR_2550F7} />
        </View>
      )}
    </View>
  );
  return <Cell value={picture} label={`${batteryValue}%`} />;
}

/**
 * Positioned absolutely, so that the bolt overlaps the battery icon and doesn't widen the cell
 * while charging.
 */
const styles = StyleSheet.create({ charging: { position: 'absolute', top: -2, left: -8 } });
