import { Backdrop } from '@components/Backdrop';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { StyleSheet, View } from 'react-native';

interface PermissionBannerProps {
  title: string;
  content: string;
}

/**
 * Explains why the phone is about to ask for a permission. Shown at the top, because the system dialog opens
 * in the middle.
 */
export function PermissionBanner({ title, content }: PermissionBannerProps) {
  return (
    <Backdrop
      label={title}
      details={content}
      opacity={useEnterExitAnimation()}
      style={styles.backdrop}
    >
      <View style={[styles.card, { marginTop: getStatusBarHeight() + 12 }]}>
        <Text style={[textStyles.title, styles.text]}>{title}</Text>
        <Text style={[textStyles.body, styles.text]}>{content}</Text>
      </View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  backdrop: { alignItems: 'center' },
  card: {
    width: '90%',
    gap: 8,
    padding: 20,
    borderRadius: CARD_RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  text: { color: COLOR.COLOR_2550F7 },
});
