import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Config } from '@orsel/foundation/session/Config';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { type D1User, isMaster } from './d1Users';
import { LockUserInfoPageStore } from './LockUserInfoPageStore';
import { Rights } from './Rights';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockUserInfo: { lockInfo: CardDeviceInfoModel; userInfo: D1User };
  }
}

/** Details of a D1 lock user. The lock's owner can delete other users. */
export class LockUserInfoPage extends BaseComponent<
  LockUserInfoPageStore,
  ScreenProps<'lockUserInfo'>
> {
  constructor(props: ScreenProps<'lockUserInfo'>) {
    super(props, new LockUserInfoPageStore(props.params));
  }

  override render() {
    const { canDelete, deleteUser } = this.store;
    const { userInfo } = this.props.params;
    const { phoneNumber } = userInfo;
    const name = nameOf(userInfo);
    const phoneText = phoneNumber ? `电话：${phoneNumber}` : '';
    return (
      <Page footer={canDelete && <Button kind="danger" title="删除" onPress={deleteUser} />}>
        <CellGroup>
          <UserListCell
            imageURL={userInfo.userAvatar}
            title={name || phoneText}
            detail={name ? phoneText : undefined}
          />
        </CellGroup>
        <Rights title="远程操作权限：" role={userInfo.role} />
      </Page>
    );
  }
}

function nameOf(user: D1User): string {
  const { phoneNumber, nickname } = user;
  const name = phoneNumber === Config.getInstance().getAccount() ? '我' : (nickname ?? '');
  return isMaster(user) ? `${name}（管理员）` : name;
}
