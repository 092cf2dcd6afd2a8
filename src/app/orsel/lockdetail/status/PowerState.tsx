import { CacheImage } from '@components/CacheImage';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { LockDetailPageStore } from '../LockDetailPageStore';
import { levelText, type PowerSource, powerSupply } from './powerSupply';

interface PowerStateProps {
  store: LockDetailPageStore;
  container: Container;
}

/** Main and backup power of a lock. A press opens the details. */
export const PowerState = observer(function PowerState({ store, container }: PowerStateProps) {
  const supply = powerSupply(store.lockInfo, container, store.deviceStatus);
  const { main, backup, isBackupCharging } = supply;
  return (
    <Touchable
      label={`${strings('lockDetailPage.batteryInfoPopTitle')}: ${levelText(main)}, ${levelText(backup)}`}
      onPress={() => store.pageView.showBatteryInfoView(supply)}
      style={styles.sources}
    >
      {main && <Source source={main} />}
      {backup && <Source source={backup} isCharging={isBackupCharging} />}
    </Touchable>
  );
});

function Source({ source, isCharging }: { source: PowerSource; isCharging?: boolean }) {
  return (
    <View style={styles.source}>
      {isCharging && <Icon name="lightningBolt" size={14} color={CHARGING} />}
      {'mark' in source ? (
        <>
          <Icon name="batteryAlertVariantOutline" size={22} color={source.color} />
          <Icon name={source.mark} size={18} color={source.color} />
        </>
      ) : (
        <>
          <CacheImage
            source={{ uri: source.batteryIcon }}
            resizeMode="contain"
            style={styles.picture}
          />
          <Text style={[textStyles.detail, { color: source.titleColor }]}>
            {source.batteryValue}
          </Text>
        </>
      )}
    </View>
  );
}

const CHARGING = '#06BF98';

const styles = StyleSheet.create({
  sources: { alignItems: 'flex-start', gap: 8 },
  source: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  picture: { width: 22, height: 22 },
});
