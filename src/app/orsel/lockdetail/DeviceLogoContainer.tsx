/*
 * Renders the lock's picture from the container's icon and lays a tappable badge over it while the
 * store holds upgrade information. Tapping the badge only asks the page view to show the update
 * alert. As a MobX observer, the component renders again when observable values that it reads from
 * the store change.
 */
import { CacheImage } from '@components/CacheImage';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { ContainerProps } from './ContainerProps';

/** The lock's picture, with a badge if a firmware update is available. */
export const DeviceLogoContainer = observer(function DeviceLogoContainer(props: ContainerProps) {
  const { store, container } = props;
  // The icon may be something other than a string; the image then gets no URI.
  const { Icon: icon } = container;
  return (
    <View style={styles.frame}>
      <CacheImage
        source={{ uri: typeof icon === 'string' ? icon : undefined }}
        resizeMode="contain"
        style={styles.picture}
      />
      {store.deviceUpgradeInfo && (
        <Touchable onPress={() => store.pageView.showUpdateAlert()} style={styles.target}>
          <Text style={[textStyles.caption, styles.badge]}>
            {strings('lockDetailPage.deviceUpgradeMarkTitle')}
          </Text>
        </Touchable>
      )}
    </View>
  );
});

/**
 * The badge starts 28 from the top and the picture 38, so the badge sticks out 10 above it.
 */
const styles = StyleSheet.create({
  frame: { width: '100%', paddingTop: 38 },
  picture: { height: 170 },
  target: { position: 'absolute', top: 28, left: '55%' },
  badge: {
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
    borderBottomLeftRadius: 2,
    color: COLOR.COLOR_WHITE,
    backgroundColor: '#EB6968',
  },
});
