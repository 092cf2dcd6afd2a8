/*
 * Shows how the binding of one sanitizer is going: the product picture, with an icon and a title
 * that follow the store's `state`. The binding itself runs in the store, and the page only renders
 * again when `state` changes. There are two ways out, both handled by the store: the header button
 * and the back key call `leave`, which asks first unless the sanitizer is bound, and the footer
 * button calls `finish`, which doesn't ask.
 */
import { Button } from '@components/Button';
import { CacheImage } from '@components/CacheImage';
import { Icon } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { Page } from '@components/Page';
import { textStyles } from '@components/textStyles';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { SanitizerBindResultPageStore } from './SanitizerBindResultPageStore';

/**
 * The keys are the values of the store's `state`, so a new state needs an entry here too. For
 * example, `bound` leads to the text `sanitizerBindResultPage.authorizeSuccessTitle`.
 */
const stateViews = {
  working: {
    textKey: 'connectingDeviceTitle',
    icon: <ActivityIndicator color={COLOR.COLOR_2550F7} />,
  },
  bound: {
    textKey: 'authorizeSuccessTitle',
    icon: <Icon name="checkCircle" size={32} color={COLOR.COLOR_38A64F} />,
  },
  failed: {
    textKey: 'authorizeFailedTitle',
    icon: <Icon name="closeCircle" size={32} color={COLOR.COLOR_DA1111} />,
  },
} as const;

/** Binds a sanitizer and shows the result. */
@observer
export class SanitizerBindResultPage extends BaseComponent<
  SanitizerBindResultPageStore,
  ScreenProps<'sanitizerBindResultPage'>
> {
  constructor(props: ScreenProps<'sanitizerBindResultPage'>) {
    super(props, new SanitizerBindResultPageStore(props.params));
  }

  protected override header() {
    return { headerLeft: () => <HeaderBackButton onPress={this.store.leave} /> };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    // Without this, the back key would skip the question that `leave` asks while the binding is
    // still running.
    this.overrideBackKey(this.store.leave);
  }

  override render() {
    const { state, finish } = this.store;
    // The default covers a profile without `Resources`, so that the lookup of the picture still
    // gets an object.
    const { Resources = {} } = this.props.params.deviceProfile;
    const { textKey, icon } = stateViews[state];
    // The footer is `false` while the binding runs, so the button appears only after success or
    // failure.
    return (
      <Page
        backgroundColor={COLOR.COLOR_WHITE}
        footer={
          state !== 'working' && <Button title={strings('common.completeTxt')} onPress={finish} />
        }
      >
        <CacheImage
          source={{ uri: getLocalizedField(Resources, 'DeviceAddIcon') }}
          resizeMode="contain"
          style={styles.picture}
        />
        <View style={styles.icon}>{icon}</View>
        <LiveText style={[textStyles.title, styles.text]}>
          {strings(`sanitizerBindResultPage.${textKey}`)}
        </LiveText>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  // Small enough to leave room for toasts in the middle of the screen.
  picture: { height: 168, marginTop: 8 },
  icon: { height: 32, alignItems: 'center', justifyContent: 'center' },
  text: { textAlign: 'center' },
});
