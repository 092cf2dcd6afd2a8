/*
 * Lays out up to three readings side by side in one card. The container's flags decide which cells
 * appear, and the store's live status supplies their values. The status may be undefined: it is
 * passed on unchecked, because the cells show a placeholder then, so the card keeps its layout.
 */
import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { ContainerProps } from '../ContainerProps';
import { BatteryCell, IonCell, Pm25Cell } from './statusCells';

/** The readings of the sanitizer itself. */
export const DetectionPanel = observer(function DetectionPanel(props: ContainerProps) {
  const { store, container } = props;
  const { IonicStrength, PM2_5Detection, BatteryIcon } = container;
  const { liveStatus } = store;
  return (
    <View style={styles.card}>
      {IonicStrength && <IonCell status={liveStatus} />}
      {PM2_5Detection && <Pm25Cell status={liveStatus} />}
      {BatteryIcon && <BatteryCell status={liveStatus} />}
    </View>
  );
});

const styles = StyleSheet.create({
  card: {
    ...wideCardStyle,
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 16,
  },
});
