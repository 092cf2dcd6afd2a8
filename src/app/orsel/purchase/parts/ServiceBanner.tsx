import { CacheImage } from '@components/CacheImage';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { bannerStateLabel, validityLabel } from '../labels';
import type { Service } from '../logic/services';

interface ServiceBannerProps {
  device: CardDeviceInfoModel;
  service: Service | undefined;
  emptyText?: string;
  /** Set if the service couldn't be loaded. */
  onRetry?: () => unknown;
  children?: ReactNode;
}

/** Shows a device and its current service above the offers. */
export function ServiceBanner(props: ServiceBannerProps) {
  const { device, emptyText, onRetry, children } = props;
  // If the name is missing, the device has no service.
  const service = props.service?.specName ? props.service : undefined;
  return (
    <View style={styles.banner}>
      <View style={styles.disc}>
        <CacheImage
          source={{ uri: device.uiProfile?.DeviceHomeCard?.DeviceLogoIcon }}
          resizeMode="contain"
          style={styles.logo}
        />
      </View>
      <View style={styles.texts}>
        {onRetry ? (
          <Touchable onPress={onRetry}>
            <Text style={[textStyles.body, styles.name]}>获取失败，点击重试</Text>
          </Touchable>
        ) : (
          <View style={styles.line}>
            <Text numberOfLines={2} style={[textStyles.title, styles.name]}>
              {service?.specName ?? emptyText}
            </Text>
            {service && (
              <Text numberOfLines={1} style={styles.state}>
                {bannerStateLabel(service)}
              </Text>
            )}
          </View>
        )}
        {service && (
          <Text
            style={[
              textStyles.caption,
              styles.validity,
              service.toExpireTime && styles.expiringSoon,
            ]}
          >
            {validityLabel(service)}
          </Text>
        )}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 96,
    padding: 16,
    borderRadius: CARD_RADIUS,
    // A darker version of the app's blue, for contrast with the small yellow text.
    backgroundColor: '#224AE6',
  },
  // The logos are made for a light background.
  disc: { padding: 8, borderRadius: 28, backgroundColor: COLOR.COLOR_WHITE },
  logo: { width: 40, height: 40 },
  texts: { flex: 1, alignItems: 'flex-start', gap: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  name: { flexShrink: 1, fontSize: 16, color: COLOR.COLOR_WHITE },
  state: { fontSize: 12, color: COLOR.COLOR_FFD529 },
  validity: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 10,
    overflow: 'hidden',
    color: COLOR.COLOR_333333,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  expiringSoon: { color: COLOR.COLOR_WHITE, backgroundColor: COLOR.COLOR_DA1111 },
});
