import { CacheImage } from '@components/CacheImage';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Tile } from '@orsel/framework/detail/Tile';
import { UserCount } from '@orsel/framework/detail/UserCount';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { inChinese } from '@orsel/i18n/inChinese';
import { StyleSheet, View } from 'react-native';
import { LockScreenFrame } from '../LockScreenFrame';
import { lockHeader } from '../lockHeader';
import { LockDeviceDetailPageStore } from './LockDeviceDetailPageStore';
import { OlderRecords } from './OlderRecords';
import { OlderStatus } from './OlderStatus';
import { olderContainers } from './olderContainers';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockDeviceDetailPage: { lockInfo: CardDeviceInfoModel };
  }
}

const { Category, titleMatch } = uiProfile.UI_PROFILE.DeviceDetail;
const titles: Readonly<Record<string, string | undefined>> = titleMatch;

/** The lock's screen of earlier versions. */
@setStatusBar({ backgroundColor: COLOR.detailBackgroud })
export class LockDeviceDetailPage extends BaseComponent<
  LockDeviceDetailPageStore,
  ScreenProps<'lockDeviceDetailPage'>
> {
  constructor(props: ScreenProps<'lockDeviceDetailPage'>) {
    super(props, new LockDeviceDetailPageStore(props.params.lockInfo));
  }

  protected override header() {
    return lockHeader(this.store.lockInfo, this.toLockInfoPage);
  }

  /** Without a UI profile, the screen has no content, so the store doesn't load anything. */
  override UNSAFE_componentWillMount(): void {
    if (this.store.lockInfo.uiProfile) {
      super.UNSAFE_componentWillMount();
    }
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (!this.store.lockInfo.uiProfile) {
      showPopupAndGoBack(this, {
        headerTitle: '加载失败，请检查网络',
        content: '返回首页',
        confirmBtnTxt: inChinese.confirm,
      });
    }
  }

  private readonly toLockInfoPage = (): void =>
    this.navigate('lockInfo', { lockInfo: this.store.lockInfo });

  override render() {
    const { store } = this;
    const containers = olderContainers(store.lockInfo.uiProfile?.DeviceDetail ?? []);
    return (
      <LockScreenFrame store={store}>
        {containers.map((container, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the containers of a lock never change.
          <ContainerView key={index} store={store} container={container} />
        ))}
      </LockScreenFrame>
    );
  }
}

interface ContainerViewProps {
  store: LockDeviceDetailPageStore;
  container: Container;
}

function ContainerView({ store, container }: ContainerViewProps) {
  const { Category: kind = '', Code, Icon, size } = container;
  const picture = typeof Icon === 'string' ? Icon : undefined;
  if (size) {
    return (
      <Tile
        size={size}
        title={titles[kind]}
        picture={picture}
        onPress={() => store.openFeature(Code)}
      >
        {kind === Category.UserManageContainer && <UserCount store={store} unit="人" />}
      </Tile>
    );
  }
  switch (kind) {
    case Category.DeviceStatusContainer:
      return <OlderStatus store={store} container={container} />;
    case Category.LogContainer:
      return <OlderRecords store={store} container={container} />;
    default:
      return (
        <View style={styles.logo}>
          <CacheImage source={{ uri: picture }} resizeMode="contain" style={styles.picture} />
        </View>
      );
  }
}

const styles = StyleSheet.create({
  logo: { width: '100%', alignItems: 'center', paddingTop: 26 },
  picture: { width: 138, height: 153 },
});
