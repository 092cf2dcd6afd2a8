import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import type { LockUserRow } from '@orsel/cloud/api/answers/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { HeaderButton } from '@orsel/framework/chrome/HeaderButton';
import { LockComponent } from '@orsel/framework/lock/LockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { LoadedView } from '@orsel/framework/widgets/LoadedView';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { isDefaultUser } from '../lockUserView';
import { AccessRows } from './AccessRows';
import { BodyRows } from './BodyRows';
import { KeyRows } from './KeyRows';
import { UserDetailPageStore } from './UserDetailPageStore';
import { UserHead } from './UserHead';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    userDetailPage: {
      userInfo: LockUserRow;
      lockInfo: CardDeviceInfoModel;
      /** Runs when the screen closes. */
      reloadData: () => void;
      /** The screen's own, for its header. */
      edit?: () => void;
    };
  }
}

/** A user of a Tolvin or General lock, and what they open it with. */
@observer
export class UserDetailPage extends LockComponent<
  UserDetailPageStore,
  ScreenProps<'userDetailPage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions(params: ParamsOf<'userDetailPage'>): StackNavigationOptions {
    const { userInfo, edit } = params;
    // The signed-in user has screens of their own, and the lock's own user stays as it is.
    const isEditable = !userInfo.currentUser && !isDefaultUser(userInfo);
    const button = () => (
      <HeaderButton title={strings('lockUserDetailPage.editTitle')} onPress={edit} />
    );
    return { headerRight: isEditable ? button : undefined };
  }

  constructor(props: ScreenProps<'userDetailPage'>) {
    super(props, new UserDetailPageStore(props.params));
    this.whenClosed(props.params.reloadData);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.props.navigation.setParams({ edit: this.store.edit });
  }

  override render() {
    const { store } = this;
    const { reading, card, user } = store;
    return (
      <Page refresh={reading.load}>
        <CellGroup>
          <UserHead user={user} />
          {store.hasTheme && (
            <NormalTextCell
              title={strings('lockUserDetailPage.personalizationLockTitle')}
              leftIcon={() => <Icon name="paletteOutline" />}
              showEntryIcon
              onClick={store.openTheme}
            />
          )}
          {store.hasVoiceMessage && (
            <NormalTextCell
              title={strings('lockUserDetailPage.voiceMsgTitle')}
              leftIcon={() => <Icon name="microphoneOutline" />}
              content={this.voiceMessageState}
              showEntryIcon
              onClick={store.openVoiceMessage}
            />
          )}
        </CellGroup>
        <LoadedView of={reading}>
          {({ detail }) =>
            detail && (
              <>
                <AccessRows store={store} />
                <BodyRows card={card} detail={detail} />
                <KeyRows store={store} />
              </>
            )
          }
        </LoadedView>
      </Page>
    );
  }

  private get voiceMessageState(): string | undefined {
    const { value } = this.store.voiceMessage;
    if (value === undefined) {
      return undefined;
    }
    return strings(
      value
        ? 'lockUserDetailPage.voiceMsgStatusHasTitle'
        : 'lockUserDetailPage.voiceMsgStatusNotTitle',
    );
  }
}
