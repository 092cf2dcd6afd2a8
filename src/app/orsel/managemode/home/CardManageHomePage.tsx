import { CacheImage } from '@components/CacheImage';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { autorun } from 'mobx';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { askToExit } from '../askToExit';
import { CardManageHomePageStore } from './CardManageHomePageStore';
import { HomeTile } from './HomeTile';
import { LogCard } from './LogCard';
import { manageHomeHeader } from './manageHomeHeader';
import { NetworkState, networkLook } from './NetworkState';
import { StatusCard } from './StatusCard';

const uses = `门锁管理密码用于：

1.  管理门锁配置
2.  手机 APP 禁用用户／授权
3.  手机 APP 远程开锁
4.  临时开锁密码的生成与验证`;

/** From here the owner of a lock, who stands at it, manages everything on it. */
@observer
export class CardManageHomePage extends ManagedLockComponent<
  CardManageHomePageStore,
  ScreenProps<'cardManageHomePage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions(params: ParamsOf<'cardManageHomePage'>): StackNavigationOptions {
    return manageHomeHeader(params);
  }

  constructor(props: ScreenProps<'cardManageHomePage'>) {
    super(props, new CardManageHomePageStore(props.params.deviceProfile));
  }

  override componentDidMount(): void {
    const { store } = this;
    const { navigation } = this.props;
    this.takeBackKey(() => askToExit(store));
    store.untilUnmount(
      autorun(() =>
        navigation.setParams({
          name: store.lock?.name || `${CONSTANT.APP_DEVELOPER.BRAND_NAME}锁`,
          hasNews: LocalManagerController.getInstance().isNewVersionF8Lock(),
          openSettings: () => this.navigate('lockSetting'),
          leave: () => askToExit(store),
        }),
      ),
    );
    if (store.lock?.initSet === false) {
      this.askForPassword();
    }
    super.componentDidMount();
  }

  /** The lock has no management password of its owner's yet. */
  private askForPassword() {
    this.showWarnPopup({
      headerTitle: '重要提示',
      subTitle: '请设置门锁管理密码',
      contentView: () => <Text style={[textStyles.body, styles.uses]}>{uses}</Text>,
      confirmBtnTxt: '立即设置',
      confirmBtnOnPress: () => this.navigate('setAdminPwd', { hasBack: false }),
    });
  }

  protected readonly openNetwork = () =>
    this.navigate('WiFiList', {
      reloadData: (isConnected) =>
        this.store.overview.load(isConnected ? NetworkState.CONNECTED : NetworkState.JOINING),
    });

  protected readonly openUsers = () =>
    this.navigate('f8LockUserList', { reloadData: this.store.refresh });

  override render() {
    const { store } = this;
    const { overview } = store;
    const network = networkLook(overview.network);
    return (
      <Page refresh={store.refresh}>
        <CacheImage source={{ uri: store.lockLogo }} resizeMode="contain" style={styles.picture} />
        <StatusCard lock={store.lock} clock={store.clock} />
        <View style={styles.tiles}>
          <HomeTile
            title="门锁网络"
            detail={network.text}
            icon={network.icon}
            onPress={this.openNetwork}
          />
          <HomeTile
            title="用户管理"
            detail={`${overview.userCount}人`}
            icon="accountGroupOutline"
            onPress={this.openUsers}
          />
        </View>
        {store.hasLog && (
          <LogCard
            overview={overview}
            supportWearKey={store.supportWearKey}
            onRetry={store.refresh}
            onMore={() => this.navigate('unlockPage', { supportWearKey: store.supportWearKey })}
          />
        )}
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  picture: { height: 170, marginTop: 8 },
  tiles: { flexDirection: 'row', gap: 12 },
  uses: { alignSelf: 'stretch' },
});
