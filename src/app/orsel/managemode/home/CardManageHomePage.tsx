import { CacheImage } from '@components/CacheImage';
import { Page } from '@components/Page';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { DetailsButton } from '@orsel/framework/header/DetailsButton';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { confirmExitManage } from '../confirmExitManage';
import { firstPasswordPrompt } from '../settings/firstPasswordPrompt';
import { CardManageHomePageStore } from './CardManageHomePageStore';
import { HomeTile } from './HomeTile';
import { LogCard } from './LogCard';
import { networkLabel } from './NetworkState';
import { StatusCard } from './StatusCard';

/** Home screen of management mode. */
@observer
export class CardManageHomePage extends BaseComponent<
  CardManageHomePageStore,
  ScreenProps<'cardManageHomePage'>
> {
  constructor(props: ScreenProps<'cardManageHomePage'>) {
    super(props, new CardManageHomePageStore(props.params.deviceProfile));
  }

  protected override header() {
    const { store } = this;
    const hasNewFirmware = tolvinLocks().isNewVersionF8Lock();
    return {
      title: store.lock?.name || `${CONSTANT.APP_DEVELOPER.BRAND_NAME}锁`,
      headerLeft: () => <HeaderBackButton onPress={() => confirmExitManage(store)} />,
      headerRight: () => (
        <DetailsButton
          label={routeTable.lockSetting.title}
          hasUpdate={hasNewFirmware}
          onPress={() => this.navigate('lockSetting')}
        />
      ),
    };
  }

  override componentDidMount(): void {
    const { store } = this;
    this.overrideBackKey(() => confirmExitManage(store));
    if (managedLock().hasFactoryPassword) {
      const openPasswordPage = () => this.navigate('setAdminPwd', { hasBack: false });
      this.showWarnPopup(firstPasswordPrompt(openPasswordPage));
    }
    super.componentDidMount();
  }

  protected readonly openNetwork = () => this.navigate('WiFiList');
  protected readonly openUsers = () => this.navigate('f8LockUserList');

  override render() {
    const { store } = this;
    const { overview } = store;
    const network = networkLabel(overview.network);
    return (
      <Page onRefresh={store.refresh}>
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
            detail={overview.userCount === undefined ? undefined : `${overview.userCount}人`}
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
});
