import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface FirmwareNotesProps {
  /** What to do when the lock doesn't come. */
  advice?: string;
  reason: string;
}

/** Below the guide on an iPhone: locks with older firmware don't find it. */
export function FirmwareNotes({ advice, reason }: FirmwareNotesProps) {
  return (
    <View style={styles.notes}>
      {advice !== undefined && (
        <Text style={[textStyles.detail, styles.advice]}>
          {/* No line ends within an arrow. */}
          {advice.replaceAll('->', '-\u2060>')}
        </Text>
      )}
      <Text style={textStyles.caption}>{reason}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ notes: { gap: 4 }, advice: { color: COLOR.COLOR_DA1111 } });
