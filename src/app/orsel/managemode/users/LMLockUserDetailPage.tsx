import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { when } from 'mobx';
import { observer } from 'mobx-react';
import { keyTypeInfo } from './keyTypeInfo';
import { findLockUser } from './lockRecords';

class LMLockUserDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserDetailPageStore';

  constructor(private readonly userId: number) {
    super();
  }

  /** Closes this screen, and those above it, when the lock user is deleted. */
  override componentDidMount(): void {
    // An empty list means that reading it has failed, because every lock has a default user.
    const isGone = () => !!managedLock().lockUsers?.length && !findLockUser(this.userId);
    this.addCleanup(when(isGone, () => this.pageView.goBack()));
  }
}

const keyTypes = ['finger', 'phone', 'card'] as const;

/** Password and keys of a lock user. */
@observer
export class LMLockUserDetailPage extends BaseComponent<
  LMLockUserDetailPageStore,
  ScreenProps<'lockManageLockUserDetail'>
> {
  constructor(props: ScreenProps<'lockManageLockUserDetail'>) {
    super(props, new LMLockUserDetailPageStore(props.params.userInfo.lockUserId));
  }

  private readonly openSettings = () =>
    this.navigate('lockManageLockUserInfo', { userInfo: this.props.params.userInfo });

  private readonly openPassword = () => {
    const { userInfo } = this.props.params;
    if (userInfo.pwdEnable) {
      this.navigate('lockManagePasswordDetail', { userInfo });
    } else {
      this.navigate('pwdSet', { lockUser: userInfo });
    }
  };

  override render() {
    const { userInfo } = this.props.params;
    // The lock's default user can't be renamed, suspended or deleted.
    const hasSettings = userInfo.lockUserId !== 0;
    return (
      <Page>
        <CellGroup>
          <UserListCell
            title={userInfo.userName}
            subTitle={userInfo.forbidden ? '(暂停使用)' : undefined}
            showEntryIcon={hasSettings}
            onClick={hasSettings ? this.openSettings : undefined}
          />
        </CellGroup>
        <CellGroup>
          <NormalTextCell
            title="密码"
            content={userInfo.pwdEnable ? '已设置' : '未设置'}
            leftIcon={() => <Icon name="dialpad" />}
            showEntryIcon
            onClick={this.openPassword}
          />
          {keyTypes.map((keyType) => {
            const { name, icon, countField } = keyTypeInfo[keyType];
            return (
              <NormalTextCell
                key={keyType}
                title={name}
                content={String(userInfo[countField])}
                leftIcon={() => <Icon name={icon} />}
                showEntryIcon
                onClick={() => this.navigate('lockManageKeyList', { userInfo, keyType })}
              />
            );
          })}
        </CellGroup>
      </Page>
    );
  }
}
