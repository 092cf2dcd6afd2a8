import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import type { PendingUserSetting } from '@orsel/cloud/api/responses/generalLock';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { UserDetailPageStore } from './UserDetailPageStore';
import { waitingText } from './userTasks';

/** What a user opens the door with in their head: a phone number's account, and a password. */
export const AccessRows = observer(function AccessRows({ store }: { store: UserDetailPageStore }) {
  const { access, user, card, isGeneral } = store;
  const mayChangePassword = isGeneral && card.supportUpdateUserPassword;
  return (
    <CellGroup>
      {isGeneral && (
        <NormalTextCell
          title={strings('lockUserDetailPage.phoneTitle')}
          leftIcon={() => <Icon name="cellphone" />}
          {...(card.supportShareUser
            ? stateOf(!!user.phoneNumber, access.phoneTask)
            : { content: user.phoneNumber || strings('lockUserDetailPage.passwordNotSetTitle') })}
          showEntryIcon={access.canChangePhone}
          onClick={access.canChangePhone ? access.changePhone : undefined}
        />
      )}
      <NormalTextCell
        title={strings('lockUserDetailPage.passwordTitle')}
        leftIcon={() => <Icon name="dialpad" />}
        {...stateOf(access.hasPassword, mayChangePassword ? access.passwordTask : undefined)}
        showEntryIcon={mayChangePassword}
        onClick={mayChangePassword ? access.changePassword : undefined}
      />
    </CellGroup>
  );
});

const stateOf = (isSet: boolean, task: PendingUserSetting | undefined) =>
  task
    ? { content: waitingText(task), contentColor: COLOR.COLOR_DA1111 }
    : {
        content: strings(
          isSet ? 'lockUserDetailPage.passwordSetTitle' : 'lockUserDetailPage.passwordNotSetTitle',
        ),
      };
