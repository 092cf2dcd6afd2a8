import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { themes } from '@orsel/foundation/constants/themes';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import { isDefaultUser } from '@orsel/framework/lock/lockUserView';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { AccessRows } from './AccessRows';
import { BiometricRows } from './BiometricRows';
import { KeyRows } from './KeyRows';
import { UserDetailPageStore } from './UserDetailPageStore';
import { UserHeader } from './UserHeader';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    userDetailPage: {
      userInfo: LockUserRow;
      lockInfo: CardDeviceInfoModel;
    };
  }
}

const { SET_FAIL, SET_TIMEOUT } = themes.VoiceMessageStatus;
const failedStatuses: readonly number[] = [SET_FAIL, SET_TIMEOUT];

/** Details of a Tolvin or General lock user: password, phones, cards and biometrics. */
@observer
export class UserDetailPage extends BaseComponent<
  UserDetailPageStore,
  ScreenProps<'userDetailPage'>
> {
  constructor(props: ScreenProps<'userDetailPage'>) {
    super(props, new UserDetailPageStore(props.params));
  }

  protected override header(): StackNavigationOptions {
    const { user, edit } = this.store;
    // The signed-in user edits their profile on other screens.
    const isEditable = !user.currentUser && !isDefaultUser(user);
    const title = strings('lockUserDetailPage.editTitle');
    return {
      headerRight: isEditable ? () => <HeaderButton title={title} onPress={edit} /> : undefined,
    };
  }

  override render() {
    const { store } = this;
    const { liveData, card, user } = store;
    return (
      <Page header={<StaleDataBanner data={liveData} />} onRefresh={liveData.refresh}>
        <CellGroup>
          <UserHeader user={user} />
          {store.canOpenTheme && (
            <NormalTextCell
              title={strings('lockUserDetailPage.personalizationLockTitle')}
              leftIcon={() => <Icon name="paletteOutline" />}
              showEntryIcon
              onClick={store.openTheme}
            />
          )}
          {store.supportsVoiceMessage && (
            <NormalTextCell
              title={strings('lockUserDetailPage.voiceMsgTitle')}
              leftIcon={() => <Icon name="microphoneOutline" />}
              content={this.voiceMessageState}
              showEntryIcon
              onClick={store.openVoiceMessage}
            />
          )}
        </CellGroup>
        <LoadableView data={liveData}>
          {({ detail }) =>
            detail && (
              <>
                <AccessRows store={store} />
                <BiometricRows card={card} detail={detail} />
                <KeyRows store={store} />
              </>
            )
          }
        </LoadableView>
      </Page>
    );
  }

  private get voiceMessageState(): string | undefined {
    const { value } = this.store.voiceMessage;
    if (value === undefined) {
      return undefined;
    }
    if (value && failedStatuses.includes(value.status)) {
      return strings('lockUserDetailPage.voiceMsgStatusFailedTitle');
    }
    return strings(
      value
        ? 'lockUserDetailPage.voiceMsgStatusHasTitle'
        : 'lockUserDetailPage.voiceMsgStatusNotTitle',
    );
  }
}
