/*
 * Renders a list of lock users from which one is selected, with a footer button whose style and
 * title depend on the purpose in the route params. The store created in the constructor loads the
 * rows, and both the stale data banner and the list read them from its `users`. A press on a row
 * or on the footer goes straight to the store, which decides where to navigate. The component
 * itself keeps no state.
 */
import { Button } from '@components/Button';
import { CellList } from '@components/CellList';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { lockUserView } from '@orsel/framework/lock/lockUserView';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import type { ShareUsers } from '@orsel/generallock/lockUsers';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import {
  SelectSetLockUserPageStore,
  type UserSelectionPurpose,
} from './SelectSetLockUserPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    selectSetLockUserPage: {
      lockInfo: CardDeviceInfoModel;
      /**
       * The type is the union of the constant's values, 0, 1 or 3, so a purpose added to the
       * constant is accepted here without a change.
       */
      type: (typeof UserSelectionPurpose)[keyof typeof UserSelectionPurpose];
      /** Only for `PHONE`: the users to select from. */
      userList?: ShareUsers['allUserList'];
    };
  }
}

/** Lets the user select the lock user whose theme, voice message or phone number should be set. */
@observer
export class SelectSetLockUserPage extends BaseComponent<
  SelectSetLockUserPageStore,
  ScreenProps<'selectSetLockUserPage'>
> {
  constructor(props: ScreenProps<'selectSetLockUserPage'>) {
    // The store receives the route params here, at construction, and uses them both for loading
    // and for the next route.
    super(props, new SelectSetLockUserPageStore(props.params));
  }

  override render() {
    // `choose` and `handleFooterPress` can be taken off the store because they are bound actions.
    // An unbound method would lose `this` when the button calls it. The footer button adds a user
    // when selecting for a phone number, and otherwise leaves the page.
    const { users, isForPhone, choose, handleFooterPress } = this.store;
    return (
      <Page
        fill
        header={<StaleDataBanner data={users} />}
        footer={
          <Button
            kind={isForPhone ? 'filled' : 'quiet'}
            title={strings(
              isForPhone ? 'selectSetLockUserPage.addUserTitle' : 'selectSetLockUserPage.exitTitle',
            )}
            onPress={handleFooterPress}
          />
        }
      >
        <LoadableView data={users}>
          {(rows) => (
            <CellList
              rows={rows}
              keyOf={({ id }) => String(id)}
              onRefresh={users.refresh}
              header={
                <Text style={[textStyles.detail, styles.note]}>
                  {strings('selectSetLockUserPage.noteTip')}
                </Text>
              }
              renderRow={(user) => {
                // Only the title and picture come from this view. `choose` gets the complete
                // `user`, because the next page needs it as a route param.
                const { title, avatar } = lockUserView(user);
                return (
                  <UserListCell
                    imageURL={avatar}
                    title={title}
                    showEntryIcon
                    onClick={() => choose(user)}
                  />
                );
              }}
            />
          )}
        </LoadableView>
      </Page>
    );
  }
}

// Positioned like the title of a group of rows.
const styles = StyleSheet.create({
  note: { paddingTop: 8, paddingHorizontal: 16, marginBottom: -8 },
});
