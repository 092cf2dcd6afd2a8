/*
 * Lists the users of a sanitizer and opens the details of the one that is tapped. The store owns
 * the list as a loadable value: the banner and the view both receive this object, and the view
 * passes the loaded rows on to the list. Pulling down runs the same object's `refresh`. A tapped
 * row hands its own record to the next page, which therefore has nothing to load.
 */
import { CellList } from '@components/CellList';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Touchable } from '@components/Touchable';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import type { SanitizerUser } from '../../routes';
import { SanitizerUserListPageStore } from './SanitizerUserListPageStore';
import { userTitle } from './userTitle';

/** The users of a sanitizer. The administrator can add others. */
@observer
export class SanitizerUserListPage extends BaseComponent<
  SanitizerUserListPageStore,
  ScreenProps<'sanitizerUserListPage'>
> {
  constructor(props: ScreenProps<'sanitizerUserListPage'>) {
    super(props, new SanitizerUserListPageStore(props.params));
  }

  /**
   * The button needs no check of its own when pressed, because it is missing for anyone but the
   * administrator. The limit on the number of users is checked in `addUser`.
   */
  protected override header(): StackNavigationOptions {
    const { deviceInfo, addUser } = this.store;
    const button = () => (
      <Touchable label={strings('sanitizerAddUserPage.headerTitle')} onPress={addUser}>
        <Icon name="plus" />
      </Touchable>
    );
    return { headerRight: deviceInfo.master ? button : undefined };
  }

  private readonly renderUser = (userInfo: SanitizerUser) => {
    const { deviceInfo } = this.store;
    return (
      <UserListCell
        imageURL={userInfo.userAvatar}
        title={userTitle(userInfo)}
        showEntryIcon
        onClick={() => this.push('sanitizerUserInfoPage', { deviceInfo, userInfo })}
      />
    );
  };

  override render() {
    // This is the loadable object, not the array. The key of a row joins `uid` and `phoneNumber`,
    // so two rows stay distinct as long as they differ in one of them.
    const { users } = this.store;
    return (
      <Page fill header={<StaleDataBanner data={users} />}>
        <LoadableView data={users}>
          {(rows) => (
            <CellList
              rows={rows}
              keyOf={({ uid, phoneNumber }) => `${uid} ${phoneNumber}`}
              renderRow={this.renderUser}
              onRefresh={users.refresh}
            />
          )}
        </LoadableView>
      </Page>
    );
  }
}
