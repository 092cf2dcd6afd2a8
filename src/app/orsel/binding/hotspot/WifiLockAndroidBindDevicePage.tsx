import { CacheImage } from '@components/CacheImage';
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { AccessPoint } from '@orsel/appwide/wifi';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { NearbyLockParams } from '../keypad/NearbyLockParams';
import { WifiLockAndroidBindDevicePageStore } from './WifiLockAndroidBindDevicePageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    wifiLockAndroidBindDevice: NearbyLockParams;
  }
}

const titleKeys = {
  waiting: 'waitingForScan',
  scanning: 'scanning',
  stopped: 'scanStopped',
} as const;

/** Lists the locks whose hotspots are in range. */
@observer
export class WifiLockAndroidBindDevicePage extends BaseComponent<
  WifiLockAndroidBindDevicePageStore,
  ScreenProps<'wifiLockAndroidBindDevice'>
> {
  constructor(props: ScreenProps<'wifiLockAndroidBindDevice'>) {
    super(props, new WifiLockAndroidBindDevicePageStore(props.params));
  }

  private readonly connect = (connectApInfo: AccessPoint) =>
    this.replace('wifiLockConnectApGuide', { ...this.props.params, connectApInfo });

  /** Product name and the last digits of the serial number, which the hotspot's name contains. */
  private nameOf({ SSID }: AccessPoint): string {
    const { length: prefixLength } = this.store.softApWifiName;
    const { ProductName = '' } = this.props.params.deviceProfile ?? {};
    return `${ProductName}(${SSID.trim().slice(prefixLength, prefixLength + 4)})`;
  }

  override render() {
    const { state, scanDevices } = this.store;
    const { Resources } = this.props.params.deviceProfile ?? {};
    return (
      <Page>
        <View style={styles.head}>
          <View style={styles.emblem}>
            <Icon name="wifi" size={48} color={COLOR.COLOR_2550F7} />
            {state !== 'stopped' && (
              <ActivityIndicator size={112} color={COLOR.COLOR_2550F7} style={styles.ring} />
            )}
          </View>
          <LiveText style={[textStyles.heading, styles.centred]}>
            {strings(`wifiLockAndroidBindDevice.${titleKeys[state]}`)}
          </LiveText>
          <Text style={[textStyles.detail, styles.centred]}>
            {strings('wifiLockAndroidBindDevice.scanTip')}
          </Text>
        </View>
        <CellGroup>
          {scanDevices.map((found) => (
            <NormalTextCell
              key={found.SSID}
              title={this.nameOf(found)}
              leftIcon={() => (
                <CacheImage
                  source={{ uri: Resources?.DeviceAddIcon }}
                  resizeMode="contain"
                  style={styles.picture}
                />
              )}
              content="连接"
              contentColor={COLOR.COLOR_2550F7}
              onClick={() => this.connect(found)}
            />
          ))}
        </CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 12, paddingVertical: 16 },
  emblem: { width: 112, height: 112, alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute' },
  centred: { textAlign: 'center' },
  picture: { width: 44, height: 44 },
});
