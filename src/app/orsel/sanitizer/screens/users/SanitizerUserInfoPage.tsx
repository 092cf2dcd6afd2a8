/*
 * Shows the avatar, title and phone number of one user, and explains the role if this is the
 * administrator. Everything comes from the `userInfo` in the route parameters, so the page loads
 * nothing itself. The delete button runs the store's `deleteUser`, which asks for confirmation and
 * leaves the page after success. The button and the explanation never appear together, because
 * `canDelete` is false for an administrator.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { strings } from '@orsel/i18n/strings';
import { SanitizerUserInfoPageStore } from './SanitizerUserInfoPageStore';
import { isAdministrator, userTitle } from './userTitle';

/** Details of one user of a sanitizer. The administrator can remove the other users. */
export class SanitizerUserInfoPage extends BaseComponent<
  SanitizerUserInfoPageStore,
  ScreenProps<'sanitizerUserInfoPage'>
> {
  constructor(props: ScreenProps<'sanitizerUserInfoPage'>) {
    const { deviceInfo, userInfo } = props.params;
    super(props, new SanitizerUserInfoPageStore(deviceInfo, userInfo));
  }

  override render() {
    const { userInfo, canDelete, deleteUser } = this.store;
    const deleteTitle = strings('sanitizerUserInfoPage.deleteButtonTitle');
    // For the signed-in user the title is a fixed word, so the phone number still appears as the
    // detail. For a user without a nickname both would be equal, and the detail is dropped.
    const name = userTitle(userInfo);
    const { phoneNumber } = userInfo;
    const phoneText = strings('sanitizerUserInfoPage.phoneNumberTitle') + phoneNumber;
    return (
      <Page footer={canDelete && <Button kind="danger" title={deleteTitle} onPress={deleteUser} />}>
        <CellGroup>
          <UserListCell
            imageURL={userInfo.userAvatar}
            title={name}
            // Without a nickname, the phone number is already the title.
            detail={phoneNumber && name !== phoneNumber ? phoneText : undefined}
          />
        </CellGroup>
        {isAdministrator(userInfo) && (
          <CellGroup title={strings('sanitizerUserInfoPage.userRoleTitle')}>
            <NormalTextCell title={strings('sanitizerUserInfoPage.userRoleTip1')} />
            <NormalTextCell title={strings('sanitizerUserInfoPage.userRoleTip2')} />
          </CellGroup>
        )}
      </Page>
    );
  }
}
