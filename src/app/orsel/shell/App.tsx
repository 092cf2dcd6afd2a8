import { Inert } from '@components/Inert';
import { removePicturesMonthly } from '@orsel/appwide/appCache';
import { parseNotice } from '@orsel/cloud/push/parseNotice';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log, Log_D } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { Config } from '@orsel/foundation/session/Config';
import { OverlayLayer } from '@orsel/framework/overlay/OverlayLayer';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { getCurrentLocal, localeFromTag, setLanguage } from '@orsel/i18n/strings';
import { addBackKeyListener } from '@platform/backKey';
import { device } from '@platform/device';
import { launchProperties } from '@platform/launchProperties';
import { hideLaunchScreen } from '@platform/launchScreen';
import { observer } from 'mobx-react';
import { Component, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { type FirstScreen, firstScreen } from './firstScreen';
import { goBack, Navigator } from './Navigator';
import { SplashImage } from './splash/SplashImage';

export class App extends Component<object, { first?: FirstScreen }> {
  override state: { first?: FirstScreen } = {};
  /** Requested in the constructor, so that it loads during the first render. */
  private readonly firstScreenPromise: Promise<FirstScreen>;

  constructor(props: object) {
    super(props);
    saveNotice(launchProperties().noticeData);
    const locale = localeFromTag(device.locale);
    Log('App constructor locale -> ', locale);
    setLanguage(locale);
    this.firstScreenPromise = firstScreen();
    // Registered before all screens, so it is called only if none of them has handled the back button.
    addBackKeyListener(goBack);
  }

  /**
   * Android's launch screen stays visible until the first screen is known. On iOS, `SplashImage` replaces it.
   */
  override async componentDidMount() {
    const first = await this.firstScreenPromise;
    this.setState({ first }, () => {
      // `SplashPage` hides the launch screen itself.
      if (first.name !== 'splash') {
        hideLaunchScreen();
      }
      // At this time, no screen shows the pictures that this deletes.
      removePicturesMonthly();
    });
  }

  /**
   * Reports every touch, which restarts the idle timeout. Returns false, so that the touched component still
   * receives the touch.
   */
  private readonly onGlobalPress = () => {
    Log_D('App onGlobalPress');
    AppEventBus.emit(EventType.EVENT_TYPE_ON_GLOBAL_PRESS);
    return false;
  };

  override render() {
    Log('App constructor render  getCurrentLocal -> ', getCurrentLocal());
    const { left, right } = device.insets;
    return (
      <GestureHandlerRootView style={styles.fill}>
        <View
          collapsable={false}
          onStartShouldSetResponderCapture={this.onGlobalPress}
          style={[styles.fill, { paddingLeft: left, paddingRight: right }]}
        >
          <BelowPopups>
            {this.state.first ? <Navigator first={this.state.first} /> : isiOS() && <SplashImage />}
          </BelowPopups>
          <OverlayLayer />
        </View>
      </GestureHandlerRootView>
    );
  }
}

const BelowPopups = observer(function BelowPopups({ children }: { children: ReactNode }) {
  return (
    <Inert when={overlayStack.topModal !== undefined} style={styles.fill}>
      {children}
    </Inert>
  );
});

/** Keeps the notification that started the app until the home screen can handle it. */
function saveNotice(noticeData: string | undefined) {
  const notice = noticeData && parseNotice(noticeData);
  if (notice) {
    Config.getInstance().setNoticeData(notice);
  }
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
