import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { strings } from '@orsel/i18n/strings';
import { Pressable, StyleSheet } from 'react-native';

interface BindingBadgeProps {
  /** True while the key is being assigned to a lock user. */
  isBinding: boolean;
  onPress: () => void;
}

/** Badge for a building key that isn't assigned to a lock user. */
export function BindingBadge({ isBinding, onPress }: BindingBadgeProps) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      // The badge is only as high as a line of text.
      hitSlop={{ top: 10, bottom: 10 }}
      style={({ pressed }) => [styles.badge, pressed && styles.pressed]}
    >
      <Icon name="accountPlusOutline" size={15} color={BROWN} />
      <Text style={styles.text}>
        {strings(isBinding ? 'lockDynamicPage.bj6BindingTitle' : 'lockDynamicPage.bj6NotBindTitle')}
      </Text>
    </Pressable>
  );
}

const BROWN = '#915023';

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 12,
    backgroundColor: '#F5D567',
  },
  pressed: { opacity: 0.55 },
  text: { fontSize: 13, lineHeight: 18, color: BROWN },
});
