import { Button } from '@components/Button';
import { CacheImage } from '@components/CacheImage';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { WaitingBar } from '@components/WaitingBar';
import type { AccessPoint } from '@orsel/appwide/wifi';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { PX2DP_W } from '@orsel/foundation/screen/scaling';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import type { NearbyLockParams } from '../keypad/NearbyLockParams';
import { WifiLockConnectApGuidePageStore } from './WifiLockConnectApGuidePageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    wifiLockConnectApGuide: NearbyLockParams & { connectApInfo: AccessPoint };
  }
}

/** Connects the phone to the lock's hotspot, and explains what to choose in the system's popup. */
@observer
export class WifiLockConnectApGuidePage extends BaseComponent<
  WifiLockConnectApGuidePageStore,
  ScreenProps<'wifiLockConnectApGuide'>
> {
  constructor(props: ScreenProps<'wifiLockConnectApGuide'>) {
    super(props, new WifiLockConnectApGuidePageStore(props.params));
  }

  override render() {
    const { apConnectState, connectAp } = this.store;
    const { deviceProfile, connectApInfo } = this.props.params;
    return (
      <Page
        backgroundColor={COLOR.COLOR_WHITE}
        footer={
          apConnectState === 'joining' ? (
            <WaitingBar title="连接中" />
          ) : (
            <Button
              title={apConnectState === 'failed' ? '连接失败' : '继续'}
              disabled={apConnectState === 'failed'}
              onPress={connectAp}
            />
          )
        }
      >
        <Text style={textStyles.body}>
          连接门锁热点时，可能会遇到下图所示热点选择弹窗，请选择：
        </Text>
        <Text style={[textStyles.title, styles.network]}>{`"${connectApInfo.SSID}"`}</Text>
        <Text style={[textStyles.detail, styles.warning]}>
          * 连接门锁热点过程中，请保持 APP 位于系统前台
        </Text>
        <CacheImage
          source={{ uri: deviceProfile?.Resources?.AddGuide?.ConnectAPGuideIcon }}
          resizeMode="contain"
          style={{ width: PX2DP_W(260), height: PX2DP_W(200), alignSelf: 'center' }}
        />
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  network: { textAlign: 'center' },
  warning: { color: COLOR.COLOR_DA1111 },
});
