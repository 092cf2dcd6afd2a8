import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { lockUserView } from '@orsel/framework/lock/lockUserView';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { strings } from '@orsel/i18n/strings';
import { userStatus } from '../userStatus';
import { isD1User, isInvitedUser, type UserListRow } from './rows';

interface UserRowProps {
  user: UserListRow;
  onOpen: (user: UserListRow) => void;
}

export function UserRow({ user, onOpen }: UserRowProps) {
  const onClick = () => onOpen(user);
  if (isInvitedUser(user)) {
    return (
      <UserListCell
        title={invitedUserTitle(user)}
        subTitle={strings('lockUserListPage.addUserWaitingTitle')}
        onClick={onClick}
      />
    );
  }
  if (isD1User(user)) {
    const title = d1UserTitle(user);
    return (
      <UserListCell imageURL={user.userAvatar} title={title} showEntryIcon onClick={onClick} />
    );
  }
  const view = lockUserView(user);
  return (
    <UserListCell
      imageURL={view.avatar}
      title={view.title}
      subTitle={userStatus(view)}
      showEntryIcon
      onClick={onClick}
    />
  );
}

/** Any of the fields may be empty. */
function invitedUserTitle({ toNickname, countryCode, phoneNumber }: PendingUserChange): string {
  const number = [countryCode && `+${countryCode}`, phoneNumber].filter(Boolean).join('-');
  return toNickname && number ? `${toNickname}（${number}）` : toNickname || number;
}

function d1UserTitle({ phoneNumber, nickname, role }: DeviceUser): string {
  const isSignedInUser = phoneNumber === Config.getInstance().getAccount();
  const name = isSignedInUser ? strings('lockUserListPage.meTitle') : nickname || phoneNumber || '';
  const isMaster = role === locks.DEVICE_ROLE.MASTER;
  return isMaster ? name + strings('lockUserListPage.adminTitle') : name;
}
