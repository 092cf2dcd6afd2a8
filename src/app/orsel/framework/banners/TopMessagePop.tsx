import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { StyleSheet, View } from 'react-native';
import { SlidingBanner, type SlidingBannerProps } from './SlidingBanner';

export interface TopMessage {
  message: string;
}

/** A banner with a short text. */
export function TopMessagePop({ message, onHidden }: TopMessage & SlidingBannerProps) {
  return (
    <SlidingBanner text={message} onHidden={onHidden}>
      <View style={[styles.band, { paddingTop: getStatusBarHeight() + 12 }]}>
        <Text style={[textStyles.body, styles.text]}>{message}</Text>
      </View>
    </SlidingBanner>
  );
}

const styles = StyleSheet.create({
  band: { paddingHorizontal: 20, paddingBottom: 12, backgroundColor: COLOR.mainColor },
  text: { color: COLOR.COLOR_WHITE, fontWeight: '600' },
});
