import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface FirmwareNotesProps {
  advice?: string;
  reason: string;
}

/** Explains why locks with old firmware can't connect to iPhones. */
export function FirmwareNotes({ advice, reason }: FirmwareNotesProps) {
  return (
    <View style={styles.notes}>
      {advice !== undefined && (
        <Text style={[textStyles.detail, styles.advice]}>
          {/* Prevents a line break inside the arrow. */}
          {advice.replaceAll('->', '-\u2060>')}
        </Text>
      )}
      <Text style={textStyles.caption}>{reason}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ notes: { gap: 4 }, advice: { color: COLOR.COLOR_DA1111 } });
