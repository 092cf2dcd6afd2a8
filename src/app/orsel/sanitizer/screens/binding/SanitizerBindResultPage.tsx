import { Button } from '@components/Button';
import { CacheImage } from '@components/CacheImage';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { localised } from '@orsel/devices/profiles/localised';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BackArrow } from '@orsel/framework/chrome/BackArrow';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { SanitizerBindResultPageStore } from './SanitizerBindResultPageStore';

const looks = {
  working: {
    text: 'connectingDeviceTitle',
    mark: <ActivityIndicator color={COLOR.COLOR_2550F7} />,
  },
  bound: {
    text: 'authorizeSuccessTitle',
    mark: <Icon name="checkCircle" size={32} color={COLOR.COLOR_38A64F} />,
  },
  failed: {
    text: 'authorizeFailedTitle',
    mark: <Icon name="closeCircle" size={32} color={COLOR.COLOR_DA1111} />,
  },
} as const;

/** Binds a sanitizer, and tells how that went. */
@observer
export class SanitizerBindResultPage extends BaseComponent<
  SanitizerBindResultPageStore,
  ScreenProps<'sanitizerBindResultPage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({ leave }: ParamsOf<'sanitizerBindResultPage'>): StackNavigationOptions {
    return { headerLeft: () => <BackArrow onPress={leave} /> };
  }

  constructor(props: ScreenProps<'sanitizerBindResultPage'>) {
    super(props, new SanitizerBindResultPageStore(props.params));
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const { leave } = this.store;
    this.props.navigation.setParams({ leave });
    this.takeBackKey(leave);
  }

  override render() {
    const { state, finish } = this.store;
    const { Resources = {} } = this.props.params.deviceProfile;
    const { text, mark } = looks[state];
    return (
      <Page
        ground={COLOR.COLOR_WHITE}
        foot={
          state !== 'working' && <Button title={strings('common.completeTxt')} onPress={finish} />
        }
      >
        <CacheImage
          source={{ uri: localised(Resources, 'DeviceAddIcon') }}
          resizeMode="contain"
          style={styles.picture}
        />
        <View style={styles.mark}>{mark}</View>
        <Text role="status" style={[textStyles.title, styles.text]}>
          {strings(`sanitizerBindResultPage.${text}`)}
        </Text>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  // What goes wrong is told in the middle of the screen, below the state.
  picture: { height: 168, marginTop: 8 },
  mark: { height: 32, alignItems: 'center', justifyContent: 'center' },
  text: { textAlign: 'center' },
});
