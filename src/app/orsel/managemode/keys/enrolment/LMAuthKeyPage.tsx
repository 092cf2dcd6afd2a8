import { CacheImage } from '@components/CacheImage';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { AskingComponent } from '../../AskingComponent';
import { enrolmentWords } from './enrolmentWords';
import { FingerPicture } from './FingerPicture';
import { LMAuthKeyPageStore } from './LMAuthKeyPageStore';

/** How often locks of the F8 family want to feel a finger, and how often the others do. */
const TOUCHES = { ofF8: 3, usual: 6 };

/** The lock reads a new key in, and this screen tells the user at each step what it asks for. */
@observer
export class LMAuthKeyPage extends AskingComponent<LMAuthKeyPageStore, ScreenProps<'authKey'>> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static override navigationOptions(params: ParamsOf<'authKey'>): StackNavigationOptions {
    return { ...AskingComponent.navigationOptions(params), title: `添加${params.keyTypeName}` };
  }

  constructor(props: ScreenProps<'authKey'>) {
    super(props, new LMAuthKeyPageStore(props.params));
  }

  protected leave(): void {
    this.showWarnPopup({
      content: `确定退出${this.props.params.keyTypeName}授权流程？`,
      canBtnTxt: '取消',
      confirmBtnTxt: '立即退出',
      confirmBtnOnPress: () => {
        this.store.enrolment.abort();
        this.goBack();
      },
    });
  }

  override render() {
    const { authType, keyTypeName } = this.props.params;
    const { step } = this.store.enrolment;
    const { status, hint } = enrolmentWords(authType, keyTypeName, step);
    const isReading = authType !== ble.SELECT_AUTH_FINGER && step > 0;
    return (
      <Page ground={COLOR.COLOR_WHITE}>
        <View style={styles.guide}>
          {this.renderPicture()}
          <Text role="status" style={[textStyles.heading, styles.centred]}>
            {status}
          </Text>
          <Text aria-live="polite" style={[textStyles.body, styles.centred]}>
            {hint}
          </Text>
          {isReading && <ActivityIndicator color={COLOR.COLOR_2550F7} />}
        </View>
      </Page>
    );
  }

  private renderPicture() {
    const { authType, authKeyModel: { AuthIcon: picture } = {} } = this.props.params;
    if (authType !== ble.SELECT_AUTH_FINGER) {
      return (
        picture && <CacheImage source={{ uri: picture }} resizeMode="contain" style={styles.card} />
      );
    }
    const isF8 = LocalManagerController.getInstance().isNormalF8Lock();
    return (
      <FingerPicture
        felt={this.store.enrolment.step}
        wanted={isF8 ? TOUCHES.ofF8 : TOUCHES.usual}
      />
    );
  }
}

const styles = StyleSheet.create({
  guide: { gap: 16, paddingTop: 32 },
  card: { height: 260 },
  centred: { textAlign: 'center' },
});
