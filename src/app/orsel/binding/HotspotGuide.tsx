import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { SwiperSlide } from '@components/SwiperSlide';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { PX2DP_W } from '@orsel/foundation/screen/scaling';
import { StyleSheet, View } from 'react-native';
import { guideContent } from './guideContent';
import { LocalizedNotes, type NotesByLanguage } from './LocalizedNotes';

interface HotspotGuideProps {
  deviceProfile: DeviceProfile | undefined;
  notes: NotesByLanguage;
  buttonTitle: string;
  onPress: () => unknown;
}

/** Asks the user to join the lock's hotspot in the phone's settings. */
export function HotspotGuide({ deviceProfile, notes, buttonTitle, onPress }: HotspotGuideProps) {
  const { pictures, text } = guideContent(deviceProfile, 'SoftAP');
  return (
    <Page
      backgroundColor={COLOR.COLOR_WHITE}
      footer={<Button title={buttonTitle} onPress={onPress} />}
    >
      <Text style={textStyles.body}>{text}</Text>
      <View style={styles.pictures}>
        <SwiperSlide
          data={pictures.map((uri) => ({ uri }))}
          width={PX2DP_W(222)}
          height={PX2DP_W(190)}
        />
      </View>
      <LocalizedNotes notes={notes} />
    </Page>
  );
}

const styles = StyleSheet.create({ pictures: { alignItems: 'center' } });
