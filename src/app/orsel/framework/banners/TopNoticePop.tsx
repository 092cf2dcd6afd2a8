import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { StyleSheet, View } from 'react-native';
import { SlidingBanner, type SlidingBannerProps } from './SlidingBanner';

export interface TopNotice {
  headerTitle?: string;
  content?: string;
  onClick?: (notice: TopNotice) => void;
}

/** A banner for a notification. */
export function TopNoticePop({
  headerTitle,
  content,
  ...bannerProps
}: Omit<TopNotice, 'onClick'> & SlidingBannerProps) {
  return (
    <SlidingBanner {...bannerProps} text={[headerTitle, content].filter(Boolean).join('. ')}>
      <View style={[styles.card, { marginTop: getStatusBarHeight() + 10 }]}>
        <Text style={[textStyles.detail, styles.title]}>{headerTitle}</Text>
        <Text style={textStyles.detail}>{content}</Text>
      </View>
    </SlidingBanner>
  );
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: 20,
    // Space for the shadow.
    marginBottom: 16,
    paddingHorizontal: 16,
    paddingVertical: 12,
    gap: 4,
    borderRadius: CARD_RADIUS,
    backgroundColor: '#F1F1F1',
    boxShadow: '0 2px 12px rgba(0, 0, 0, 0.18)',
  },
  title: { fontWeight: '600', color: COLOR.COLOR_333333 },
});
