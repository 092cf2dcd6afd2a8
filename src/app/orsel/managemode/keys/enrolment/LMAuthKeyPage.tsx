import { CacheImage } from '@components/CacheImage';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CustomBackComponent } from '../../CustomBackComponent';
import { Instruction } from '../Instruction';
import { enrolmentTexts } from './enrolmentTexts';
import { FingerprintProgress } from './FingerprintProgress';
import { LMAuthKeyPageStore } from './LMAuthKeyPageStore';

const REQUIRED_TOUCHES = { f8: 3, other: 6 };

/** Guides the user while the lock reads a new fingerprint or card. */
@observer
export class LMAuthKeyPage extends CustomBackComponent<LMAuthKeyPageStore, ScreenProps<'authKey'>> {
  // Must be a method: Babel breaks decorated classes with static fields.
  static navigationOptions({ keyTypeName }: ParamsOf<'authKey'>): StackNavigationOptions {
    return { title: `添加${keyTypeName}` };
  }

  constructor(props: ScreenProps<'authKey'>) {
    super(props, new LMAuthKeyPageStore(props.params));
  }

  protected async leave(): Promise<void> {
    const isConfirmed = await confirm(this, {
      content: `确定退出${this.props.params.keyTypeName}授权流程？`,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '立即退出',
    });
    if (isConfirmed) {
      this.store.enrolment.abort();
      this.goBack();
    }
  }

  override render() {
    const { authType, keyTypeName } = this.props.params;
    const { step } = this.store.enrolment;
    const { status, hint } = enrolmentTexts(authType, keyTypeName, step);
    const isReading = authType !== ble.SELECT_AUTH_FINGER && step > 0;
    return (
      <Page backgroundColor={COLOR.COLOR_WHITE}>
        <View style={styles.guide}>
          {this.renderPicture()}
          <Instruction status={status} hint={hint} />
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
    const isF8 = tolvinLocks().isNormalF8Lock();
    // For fingerprints, `step` is the number of touches.
    return (
      <FingerprintProgress
        touchCount={this.store.enrolment.step}
        requiredTouches={isF8 ? REQUIRED_TOUCHES.f8 : REQUIRED_TOUCHES.other}
      />
    );
  }
}

const styles = StyleSheet.create({
  guide: { gap: 16, paddingTop: 32 },
  card: { height: 260 },
});
