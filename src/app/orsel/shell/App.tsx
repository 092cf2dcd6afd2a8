import { Inert } from '@components/Inert';
import { removeOldPictures } from '@orsel/appwide/appCache';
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
  /** Looked up while the app's frame is being drawn. */
  private readonly first: Promise<FirstScreen>;

  constructor(props: object) {
    super(props);
    keepNotice(launchProperties().noticeData);
    const locale = localeFromTag(device.locale);
    Log('App constructor locale -> ', locale);
    setLanguage(locale);
    this.first = firstScreen();
    // The last to listen is asked first: before any screen does.
    addBackKeyListener(goBack);
  }

  /** Until the first screen is known, the launch screen is on show; nothing is drawn that goes at once. */
  override async componentDidMount() {
    const first = await this.first;
    this.setState({ first }, () => {
      // The splash screen hides it itself, when it asks for consent.
      if (first.name !== 'splash') {
        hideLaunchScreen();
      }
      removeOldPictures();
    });
  }

  /** Asked at every touch or click, before whatever it lands on; never takes it. */
  private readonly onGlobalPress = () => {
    Log_D('App onGlobalPress');
    AppEventBus.emit(EventType.EVENT_TYPE_ON_GLOBAL_PRESS);
    return false;
  };

  override render() {
    Log('App constructor render  getCurrentLocal -> ', getCurrentLocal());
    const { left, right } = device.insets;
    return (
      <GestureHandlerRootView style={styles.whole}>
        <View
          collapsable={false}
          onStartShouldSetResponderCapture={this.onGlobalPress}
          style={[styles.whole, { paddingLeft: left, paddingRight: right }]}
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
    <Inert when={overlayStack.topModal !== undefined} style={styles.whole}>
      {children}
    </Inert>
  );
});

/** The notification whose tap started the app waits in the session until the home can handle it. */
function keepNotice(noticeData: string | undefined) {
  const notice = noticeData && parseNotice(noticeData);
  if (notice) {
    Config.getInstance().setNoticeData(notice);
  }
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
