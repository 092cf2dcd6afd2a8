import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { UserDetailPageStore } from './UserDetailPageStore';
import { pendingTaskText } from './userTasks';

/** Phone number and password of a user. On General locks, both can be changed remotely. */
export const AccessRows = observer(function AccessRows({ store }: { store: UserDetailPageStore }) {
  const { access, user, card, isGeneral } = store;
  const canChangePassword = isGeneral && card.supportUpdateUserPassword;
  return (
    <CellGroup>
      {isGeneral && (
        <NormalTextCell
          title={strings('lockUserDetailPage.phoneTitle')}
          leftIcon={() => <Icon name="cellphone" />}
          // With `supportShareUser`, the next screen shows the number, so this row only says whether there is
          // one.
          {...(card.supportShareUser
            ? contentProps(!!user.phoneNumber, access.phoneTask)
            : { content: user.phoneNumber || strings('lockUserDetailPage.passwordNotSetTitle') })}
          showEntryIcon={access.canChangePhone}
          onClick={access.canChangePhone ? access.changePhone : undefined}
        />
      )}
      <NormalTextCell
        title={strings('lockUserDetailPage.passwordTitle')}
        leftIcon={() => <Icon name="dialpad" />}
        {...contentProps(access.hasPassword, canChangePassword ? access.passwordTask : undefined)}
        showEntryIcon={canChangePassword}
        onClick={canChangePassword ? access.changePassword : undefined}
      />
    </CellGroup>
  );
});

const contentProps = (isSet: boolean, task: PendingUserChange | undefined) =>
  task
    ? { content: pendingTaskText(task), contentColor: COLOR.COLOR_DA1111 }
    : {
        content: strings(
          isSet ? 'lockUserDetailPage.passwordSetTitle' : 'lockUserDetailPage.passwordNotSetTitle',
        ),
      };
