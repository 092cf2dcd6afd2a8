import { CacheImage } from '@components/CacheImage';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { ContainerProps } from '../ContainerProps';
import type { LockDetailPageStore } from '../LockDetailPageStore';
import { switchAppearance } from './switchAppearance';

/** Switches for the lock's features, e.g. the child lock. */
export function DeviceFeaturesStatusContainer({ store, container }: ContainerProps) {
  const { FeaturesStatus: items = [] } = container;
  return items.length === 0 ? null : (
    <View style={styles.card}>
      {items.map((item) => (
        <FeatureSwitch key={item.Code} store={store} item={item} hasRoom={items.length <= 2} />
      ))}
    </View>
  );
}

interface FeatureSwitchProps {
  store: LockDetailPageStore;
  item: FeatureButton;
  hasRoom: boolean;
}

const FeatureSwitch = observer(function FeatureSwitch(props: FeatureSwitchProps) {
  const { store, item, hasRoom } = props;
  const { text, picture, isOn, isDimmed } = switchAppearance(item, store.deviceStatus, hasRoom);
  return (
    <Touchable
      role="switch"
      checked={isOn}
      label={text}
      onPress={() => store.switchFeaturesMode(item)}
      style={styles.switch}
    >
      <View style={[styles.content, isDimmed && styles.dimmed]}>
        <CacheImage source={{ uri: picture }} resizeMode="contain" style={styles.picture} />
        <Text style={[textStyles.detail, styles.text]}>{text}</Text>
      </View>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  card: {
    ...wideCardStyle,
    flexDirection: 'row',
    paddingVertical: 12,
    paddingHorizontal: 4,
  },
  switch: { flex: 1, justifyContent: 'flex-start' },
  content: { alignItems: 'center', gap: 6, paddingHorizontal: 4 },
  dimmed: { opacity: 0.5 },
  picture: { width: 32, height: 32 },
  text: { textAlign: 'center', lineHeight: 18 },
});
