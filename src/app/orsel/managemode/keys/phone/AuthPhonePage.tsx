import { CacheImage } from '@components/CacheImage';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ScreenProps } from '@orsel/framework/routes';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CustomBackComponent } from '../../CustomBackComponent';
import { Instruction } from '../Instruction';
import { AuthPhonePageStore } from './AuthPhonePageStore';

/** Adds this phone as a key of a lock user. */
export class AuthPhonePage extends CustomBackComponent<
  AuthPhonePageStore,
  ScreenProps<'authPhone'>
> {
  constructor(props: ScreenProps<'authPhone'>) {
    super(props, new AuthPhonePageStore(props.params.lockUser, props.params.deviceProfile));
  }

  protected leave(): void {
    this.showExitManageConfirmPop();
  }

  override render() {
    const picture = this.props.params.deviceProfile?.Resources?.AuthPhoneIcon;
    return (
      <Page backgroundColor={COLOR.COLOR_WHITE}>
        {picture && (
          <CacheImage source={{ uri: picture }} resizeMode="contain" style={styles.picture} />
        )}
        <View style={styles.state}>
          <ActivityIndicator color={COLOR.COLOR_2550F7} />
          <Instruction status="正在添加门锁" hint="请保持手机与门锁内面板距离小于 1 米" />
        </View>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  picture: { height: 285 },
  state: { alignItems: 'center', gap: 12, paddingTop: 24 },
});
