/*
 * Shows the progress of the Bluetooth scan above a list of the sanitizers found so far. The store
 * owns the scan and the list; this page reads `scanState` and `devices` while rendering, so a
 * change to either one updates it. A tap on the button in a row hands that device to the store's
 * `connect`, which also leads to the next screen.
 */
import { CacheImage } from '@components/CacheImage';
import { CellGroup } from '@components/CellGroup';
import { LiveText } from '@components/LiveText';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { UnlockEmblem } from '@orsel/framework/bleunlock/UnlockEmblem';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { DiscoveredSanitizer } from '@platform/native/BleModule';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { SanitizerScanBleResultPageStore } from './SanitizerScanBleResultPageStore';

/**
 * The keys are the values of the store's `scanState`. `stopped` applies after the scan time is
 * over and also as soon as the user selects a sanitizer.
 */
const stateTextKeys = {
  waiting: 'waitingScanTip',
  running: 'isScanningTip',
  stopped: 'stopScanTip',
} as const;

/** Lists the sanitizers nearby that are in pairing mode. */
@observer
export class SanitizerScanBleResultPage extends BaseComponent<
  SanitizerScanBleResultPageStore,
  ScreenProps<'sanitizerScanBleResultPage'>
> {
  constructor(props: ScreenProps<'sanitizerScanBleResultPage'>) {
    super(props, new SanitizerScanBleResultPageStore(props.params.deviceProfile));
  }

  /**
   * An arrow function, because `devices.map` calls it without `this`. The name and picture come
   * from the profile and not from the device, so two sanitizers nearby look the same in the list.
   * The MAC address works as the key because the store keeps one entry per address.
   */
  private readonly renderDevice = (device: DiscoveredSanitizer) => {
    const { ProductName, Resources } = this.props.params.deviceProfile;
    return (
      <View key={device.mac} style={styles.device}>
        <CacheImage
          source={{ uri: Resources?.DeviceAddIcon }}
          resizeMode="contain"
          style={styles.picture}
        />
        <Text style={[textStyles.body, styles.name]}>{ProductName}</Text>
        <Touchable onPress={() => this.store.connect(device)}>
          <Text style={styles.connect}>
            {strings('sanitizerScanBleResultPage.connectButtonTitle')}
          </Text>
        </Touchable>
      </View>
    );
  };

  /**
   * The waves stop with the scan, but the rows stay, so the user can still connect to a sanitizer
   * that was found earlier.
   */
  override render() {
    const { scanState, devices } = this.store;
    return (
      <Page>
        <View style={styles.head}>
          <UnlockEmblem
            icon="cellphoneWireless"
            color={COLOR.COLOR_2550F7}
            hasWaves={scanState === 'running'}
          />
          <LiveText style={textStyles.title}>
            {strings(`sanitizerScanBleResultPage.${stateTextKeys[scanState]}`)}
          </LiveText>
          <Text style={[textStyles.detail, styles.tip]}>
            {strings('sanitizerScanBleResultPage.scanTip')}
          </Text>
        </View>
        <CellGroup>{devices.map(this.renderDevice)}</CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 8, paddingVertical: 24 },
  tip: { textAlign: 'center' },
  device: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
  },
  picture: { width: 48, height: 48 },
  name: { flex: 1 },
  connect: { fontSize: 16, lineHeight: 24, fontWeight: '600', color: COLOR.COLOR_2550F7 },
});
