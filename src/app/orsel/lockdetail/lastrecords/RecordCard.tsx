import { BadgeDot } from '@components/BadgeDot';
import { CacheImage } from '@components/CacheImage';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import { ROW_HEIGHT } from '@orsel/framework/records/UnlockRow';
import { StateView } from '@orsel/framework/widgets/StateView';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface RecordCardProps {
  title: string;
  /** The button that opens all records. `hasNews` adds a red dot for unread alarms. */
  more: { readonly title: string; readonly hasNews: boolean; readonly onPress: () => void };
  empty: { readonly picture: Container['Icon']; readonly text: string };
  /** Number of rows whose space is reserved during loading, to prevent a layout shift. */
  reservedRows: number;
  /** Undefined until the first response. */
  rows: readonly ReactNode[] | undefined;
  hasFailed: boolean;
  onRetry: () => void;
}

export function RecordCard(props: RecordCardProps) {
  const { title, more, empty, reservedRows, rows, hasFailed, onRetry } = props;
  const { picture, text } = empty;
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={[textStyles.title, styles.title]}>
          {title}
        </Text>
        <Touchable onPress={more.onPress} style={styles.more}>
          {more.hasNews && (
            <View style={styles.unreadDot}>
              <BadgeDot />
            </View>
          )}
          <Text style={textStyles.detail}>{more.title}</Text>
          <Icon name="chevronRight" size={20} color={COLOR.COLOR_929292} />
        </Touchable>
      </View>
      <View style={{ minHeight: reservedRows * ROW_HEIGHT }}>
        {rows ?? <StateView state={hasFailed ? 'failed' : 'loading'} onRetry={onRetry} />}
        {rows?.length === 0 && (
          <View style={styles.empty}>
            <CacheImage
              source={{ uri: typeof picture === 'string' ? picture : undefined }}
              resizeMode="contain"
              style={styles.picture}
            />
            <Text style={textStyles.detail}>{text}</Text>
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...wideCardStyle, paddingHorizontal: 16, paddingVertical: 8 },
  head: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
  more: { flexDirection: 'row', marginRight: -4 },
  unreadDot: { marginRight: 6 },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8 },
  picture: { width: 56, height: 56 },
});
