import { Steps } from '@components/Steps';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { DoorNotice } from '../DoorNotice';
import { RoundAction } from '../RoundAction';
import { EndedVideo } from '../video/EndedVideo';
import { LiveVideoScreen } from '../video/LiveVideoScreen';
import { videoHeader } from '../video/videoHeader';
import { type MonitorParams, RemoteOptPageStore } from './RemoteOptPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    remoteOpt: MonitorParams;
  }
}

/** Live video of the door, started by the user instead of a visitor. */
@setStatusBar({ barStyle: 'light-content', backgroundColor: COLOR.COLOR_BLACK })
@observer
export class RemoteOptPage extends BaseComponent<RemoteOptPageStore, ScreenProps<'remoteOpt'>> {
  constructor(props: ScreenProps<'remoteOpt'>) {
    super(props, new RemoteOptPageStore(props.params));
  }

  protected override header() {
    return videoHeader(this.store);
  }

  override render() {
    const { store } = this;
    if (store.ending) {
      return <EndedVideo store={store} ending={store.ending} />;
    }
    return store.link.hasPicture ? this.renderDoor() : this.renderStart();
  }

  private renderStart() {
    const { step, isNetwork } = this.store;
    return (
      <DoorNotice
        icon="videoOutline"
        action={{
          icon: 'close',
          title: inChinese.cancel,
          color: COLOR.COLOR_4A4A4A,
          onPress: () => this.goBack(),
        }}
      >
        <Text style={[textStyles.body, styles.text]}>
          {isNetwork ? '正在启动视频监控，请稍候...' : strings('errorMessage.networkError')}
        </Text>
        <View style={styles.steps}>
          <Steps
            isOnDark
            current={step}
            titles={['发起视频监控', '等待门锁响应', '获取监控画面']}
          />
        </View>
      </DoorNotice>
    );
  }

  private renderDoor() {
    const { store } = this;
    const { light } = store;
    return (
      <LiveVideoScreen store={store}>
        <RoundAction
          icon="close"
          title="退出"
          color={COLOR.COLOR_F15B5B}
          onPress={() => this.goBack()}
        />
        {light.isSupported ? (
          <RoundAction
            icon={light.isOn ? 'lightbulbOnOutline' : 'lightbulbOutline'}
            title={light.isChanging ? '设置中...' : `补光：${light.isOn ? '开' : '关'}`}
            color={COLOR.COLOR_4A4A4A}
            disabled={light.isChanging}
            onPress={light.toggle}
          />
        ) : (
          // The same button as in a call. Always disabled, because only a visitor's request allows
          // unlocking.
          <RoundAction
            icon="lockOpenVariantOutline"
            title="开锁"
            color={COLOR.COLOR_198CFE}
            disabled
            onPress={() => undefined}
          />
        )}
      </LiveVideoScreen>
    );
  }
}

const styles = StyleSheet.create({
  text: { textAlign: 'center', color: COLOR.COLOR_WHITE },
  steps: { alignSelf: 'center' },
});
