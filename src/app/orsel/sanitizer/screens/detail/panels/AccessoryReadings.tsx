import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import type { Reading } from '@orsel/devices/profiles/UIProfile';
import { placeholder } from '@orsel/devices/withFullRows';
import { cardStyle } from '@orsel/framework/detail/cardStyle';
import { EmptyTile, useTileWidth } from '@orsel/framework/detail/Tile';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { SystemInfo } from '../../../logic/records/SystemInfo';
import type { ContainerProps } from '../ContainerProps';
import { airLevelText, readingColor } from './airLevels';
import { Dot, UNKNOWN } from './Cell';
import { FILTER, getAirReading } from './readings';

/** The air quality measured by the accessory, and the state of its filter. */
export const AccessoryReadings = observer(function AccessoryReadings(props: ContainerProps) {
  const { store, container } = props;
  const { DetectionList: readings = [] } = container;
  return readings.map((reading, index) =>
    // An empty place in the list has the `DetectionType` "placeHolder".
    reading.DetectionType === placeholder.Category ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the readings of an accessory never change their order.
      <EmptyTile key={index} />
    ) : (
      <ReadingCard
        // biome-ignore lint/suspicious/noArrayIndexKey: as above.
        key={index}
        reading={reading}
        status={store.liveStatus}
      />
    ),
  );
});

interface ReadingCardProps {
  reading: Reading;
  status: SystemInfo | undefined;
}

function ReadingCard({ reading, status }: ReadingCardProps) {
  const { DetectionType, size = 'SMALL' } = reading;
  const width = useTileWidth(size);
  const { value, level } = status ? getAirReading(DetectionType, status) : { value: UNKNOWN };
  return (
    <View style={[styles.card, { width }, size === 'LARGE' && styles.large]}>
      <Text style={textStyles.detail}>{getLocalizedField(reading, 'Desc') || reading.Title}</Text>
      <View style={styles.reading}>
        {level !== undefined && <Dot color={readingColor(level)} />}
        <Text style={textStyles.title}>{value}</Text>
      </View>
      {level !== undefined && DetectionType !== FILTER && (
        <Text style={textStyles.caption}>{airLevelText(level)}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...cardStyle,
    justifyContent: 'center',
    gap: 2,
    minHeight: 68,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  large: { minHeight: 92 },
  reading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
