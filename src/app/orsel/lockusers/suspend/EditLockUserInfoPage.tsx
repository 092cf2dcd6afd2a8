import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import { suspensionState } from '@orsel/framework/lock/suspensionState';
import type { ScreenProps } from '@orsel/framework/routes';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { userStatus } from '../userStatus';
import { EditLockUserInfoPageStore } from './EditLockUserInfoPageStore';
import { actionTitles } from './userTexts';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    editLockUserInfo: { userInfo: LockUserRow; lockInfo: CardDeviceInfoModel };
  }
}

/** Edits the avatar and name of a lock user, and suspends or resumes their access. */
@observer
export class EditLockUserInfoPage extends BaseComponent<
  EditLockUserInfoPageStore,
  ScreenProps<'editLockUserInfo'>
> {
  constructor(props: ScreenProps<'editLockUserInfo'>) {
    super(props, new EditLockUserInfoPageStore(props.params));
  }

  override render() {
    const { liveData, user, shownName, suspension, changeAvatar, rename } = this.store;
    const state = suspensionState(user);
    const status = userStatus({ state });
    return (
      <Page
        header={<StaleDataBanner data={liveData} />}
        onRefresh={liveData.refresh}
        footer={
          suspension.canToggle(user) && (
            <Button kind="quiet" title={strings(actionTitles[state])} onPress={suspension.toggle} />
          )
        }
      >
        <CellGroup>
          <NormalTextCell
            title={strings('editLockUserInfoPage.avatarTitle')}
            rightIcon={() => <Avatar avatar={user.portrait} avatarStyle={styles.avatar} />}
            showEntryIcon
            onClick={changeAvatar}
          />
          <NormalTextCell
            title={strings('editLockUserInfoPage.userNameTitle')}
            content={shownName}
            showEntryIcon
            onClick={rename}
          />
        </CellGroup>
        {status && <Text style={[textStyles.detail, styles.status]}>{status}</Text>}
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  status: { marginTop: -8, paddingHorizontal: 16, color: COLOR.COLOR_DA1111 },
  avatar: { width: 40, height: 40, borderRadius: 20 },
});
