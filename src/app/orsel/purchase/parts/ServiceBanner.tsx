import { CacheImage } from '@components/CacheImage';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { runningLabel, validityLabel } from '../labels';
import type { Service } from '../logic/services';

interface ServiceBannerProps {
  device: CardDeviceInfoModel;
  /** The service that the device has now. */
  service: Service | undefined;
  /** Without a service. */
  emptyText?: string;
  /** For a service that could not be had. */
  onRetry?: () => unknown;
  /** At the right. */
  children?: ReactNode;
}

/** What the device has, above what it could have. */
export function ServiceBanner(props: ServiceBannerProps) {
  const { device, emptyText, onRetry, children } = props;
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
                {runningLabel(service)}
              </Text>
            )}
          </View>
        )}
        {service && (
          <Text
            style={[textStyles.caption, styles.validity, service.toExpireTime && styles.ending]}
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
    // The app's blue, as dark as the small yellow words need it.
    backgroundColor: '#224AE6',
  },
  // The pictures are made for light ground.
  disc: { padding: 8, borderRadius: 28, backgroundColor: COLOR.COLOR_WHITE },
  logo: { width: 40, height: 40 },
  texts: { flex: 1, alignItems: 'flex-start', gap: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  // The usual names stand in one line on a small phone too.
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
  ending: { color: COLOR.COLOR_WHITE, backgroundColor: COLOR.COLOR_DA1111 },
});
