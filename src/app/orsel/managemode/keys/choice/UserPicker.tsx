/*
 * Draws the list of selectable users with a row for adding one above it and a confirm button
 * below. `UserChoice` supplies the rows and the marked user, and a tap on a row changes the choice
 * there. Nothing is passed on until the button calls `onConfirm`.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { CellList } from '@components/CellList';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StateView } from '@orsel/framework/widgets/StateView';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { inChinese } from '@orsel/i18n/inChinese';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { observer } from 'mobx-react';
import type { UserChoice } from './UserChoice';

interface UserPickerProps {
  choice: UserChoice;
  note?: string;
  onAdd: () => void;
  /**
   * Receives the marked user, which may be the preselected first one if no row was tapped.
   */
  onConfirm: (user: LockUserRecord) => void;
}

export const UserPicker = observer(function UserPicker(props: UserPickerProps) {
  const { choice, note, onAdd, onConfirm } = props;
  const { users, chosen } = choice;
  // `state` is shown only while there are no users. A finished load without any, such as when all
  // have a password already, is then shown as empty instead of ready.
  const { state, load, refresh } = choice.loadableUsers;
  return (
    <Page
      fill
      footer={
        <Button
          title={inChinese.confirm}
          disabled={!chosen}
          onPress={() => chosen && onConfirm(chosen)}
        />
      }
    >
      <CellList
        rows={users}
        keyOf={({ lockUserId }) => String(lockUserId)}
        renderRow={(user) => <UserRow user={user} choice={choice} />}
        onRefresh={refresh}
        header={
          <CellGroup title={note}>
            <NormalTextCell
              title="新增用户"
              leftIcon={() => <Icon name="accountPlusOutline" color={COLOR.COLOR_2550F7} />}
              titleColor={COLOR.COLOR_2550F7}
              onClick={onAdd}
            />
          </CellGroup>
        }
        footer={
          users.length > 0 ? undefined : (
            <StateView
              state={state === 'ready' ? 'empty' : state}
              text={state === 'ready' ? '没有可选用户，请先新增用户' : undefined}
              onRetry={load}
            />
          )
        }
      />
    </Page>
  );
});

/**
 * An observer of its own, so the mark moves with `choice.chosen` even if the list doesn't render
 * its rows again.
 */
const UserRow = observer(function UserRow({
  user,
  choice,
}: {
  user: LockUserRecord;
  choice: UserChoice;
}) {
  // Comparing by identity works because `chosen` is taken from the same `users` records that fill
  // the rows.
  return (
    <UserListCell
      title={user.userName}
      subTitle={user.forbidden ? '（暂停使用）' : undefined}
      checked={choice.chosen === user}
      onClick={() => choice.choose(user)}
    />
  );
});
