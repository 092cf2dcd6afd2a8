/*
 * Shows a centred line of red text on a pale red strip, with an optional icon before it, and also
 * hands the text to the screen reader.
 */
import { Icon, type IconName } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { useAnnounceForAccessibility } from '@components/useAnnounceForAccessibility';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

/** A warning at the top of a device screen. */
export function Banner({ icon, text }: { icon?: IconName; text: string }) {
  // Runs whether or not there is an icon; the icon has no label here, so `text` must carry the
  // whole message.
  useAnnounceForAccessibility(text);
  return (
    <View role="status" style={styles.banner}>
      {icon && (
        <View style={styles.icon}>
          <Icon name={icon} size={18} color={COLOR.COLOR_DA1111} />
        </View>
      )}
      <Text style={[textStyles.detail, styles.text]}>{text}</Text>
    </View>
  );
}

/**
 * Only the text may shrink: a long message wraps while the icon keeps its size.
 */
const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 8,
    backgroundColor: '#FDECEC',
  },
  icon: { flexShrink: 0 },
  text: { flexShrink: 1, color: COLOR.COLOR_DA1111 },
});
