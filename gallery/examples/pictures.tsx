import { CacheImage } from '@components/CacheImage';
import { CacheImageReTry } from '@components/CacheImageReTry';
import { GuideScreen } from '@components/GuideScreen';
import { HttpImage } from '@components/HttpImage';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { getGeneralLockDeviceDynamicIcon } from '@orsel/framework/widgets/activityIcon';
import { picture } from '@simulator/sample/urls';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { Examples } from '../Example';

const door = picture('door-courier');
const missing = 'https://nowhere.example/door.jpg';

export const pictures: Examples = {
  'Guide with slides': ({ showHUDMessage }) => (
    <GuideScreen
      pictures={['guide-soft-ap-1', 'guide-soft-ap-2', 'guide-soft-ap-3'].map(picture)}
      title="Connect to the lock"
      text="Wake the lock, press 8 and #, and join the network that the lock opens."
      buttonTitle="Go to Wi-Fi page"
      onPress={() => showHUDMessage('onPress')}
    />
  ),
  'Guide during a connection': () => (
    <GuideScreen
      pictures={[picture('guide-keyboard-ble')]}
      text="Open the battery cover and press the management key once."
      buttonTitle="Connecting to door lock..."
    />
  ),
  'Pictures from the web': ({ showHUDMessage }) => (
    <View style={styles.pictures}>
      <Text style={textStyles.detail}>Available and missing</Text>
      <View style={styles.row}>
        <CacheImage source={{ uri: door }} style={styles.picture} />
        <CacheImage source={{ uri: missing }} style={styles.picture} />
      </View>
      <Text style={textStyles.detail}>With up to three attempts</Text>
      <View style={styles.row}>
        <CacheImageReTry source={{ uri: door }} style={styles.picture} />
        <CacheImageReTry source={{ uri: missing }} style={styles.picture} />
      </View>
      <Text style={textStyles.detail}>Pressable, without and with a video icon</Text>
      <View style={styles.row}>
        <HttpImage
          label="Visitor"
          imageUrl={door}
          style={styles.picture}
          onPress={() => showHUDMessage('onPress')}
        />
        <HttpImage
          label="Visitor"
          imageUrl={missing}
          showVideoIcon
          style={styles.picture}
          onPress={() => showHUDMessage('onPress')}
        />
      </View>
    </View>
  ),
  'Icons of records': () => (
    <ScrollView contentContainerStyle={styles.icons}>
      {Object.entries(activityIcons.GENERAL_DEVICE_DYNAMIC_ICON_TYPE).map(([name, iconType]) => {
        const icon = getGeneralLockDeviceDynamicIcon({ iconType });
        return (
          <View key={name} style={styles.icon}>
            {icon && <Icon {...icon} size={28} />}
            <Text style={textStyles.caption}>{name}</Text>
          </View>
        );
      })}
    </ScrollView>
  ),
};

const styles = StyleSheet.create({
  pictures: { padding: 20, gap: 12 },
  row: { flexDirection: 'row', gap: 12 },
  picture: { width: 120, height: 90, borderRadius: 8 },
  icons: { flexDirection: 'row', flexWrap: 'wrap' },
  icon: { width: '50%', alignItems: 'center', gap: 4, paddingVertical: 12 },
});
