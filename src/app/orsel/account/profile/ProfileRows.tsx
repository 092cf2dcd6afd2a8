/*
 * Renders two tappable rows from the userInfo of the UserPageStore it is given, so different
 * profile screens can share them. Nothing is edited in place: a tap navigates through the store's
 * pageView to the screen for the avatar or the name.
 */
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import type { UserPageStore } from '@orsel/framework/UserPageStore';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';

/** Rows that show and change the user's avatar and name. */
export const ProfileRows = observer(function ProfileRows({ store }: { store: UserPageStore }) {
  const { pageView, userInfo } = store;
  // Empty while there is no userInfo or no name. The row then shows a placeholder text, but the
  // edit screen receives the empty string, so the placeholder can't be mistaken for a name.
  const nickName = userInfo?.nickName ?? '';
  return (
    <CellGroup>
      <NormalTextCell
        title={strings('mineInfoPage.avatarTxt')}
        height={80}
        showEntryIcon
        rightIcon={() => <Avatar avatar={userInfo?.userAvatar} avatarStyle={styles.avatar} />}
        onClick={() => pageView.navigate('updateAvatar', { type: 'userAvatar' })}
      />
      <NormalTextCell
        title={strings('mineInfoPage.nicknameTxt')}
        content={nickName || strings('editInfoPage.nicknameIsEmpty')}
        showEntryIcon
        onClick={() =>
          pageView.navigate('editInfo', {
            type: 'changeUserName',
            params: { nickName },
            textValue: nickName,
            title: strings('mineInfoPage.updateNickNameTitle'),
          })
        }
      />
    </CellGroup>
  );
});

/**
 * A radius of 28, half of 56, makes the avatar a circle. The row's height of 80 leaves 24 around
 * it.
 */
const styles = StyleSheet.create({ avatar: { width: 56, height: 56, borderRadius: 28 } });
