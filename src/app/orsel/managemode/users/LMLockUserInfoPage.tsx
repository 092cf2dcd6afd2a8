import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { SwitchCell } from '@components/SwitchCell';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { LMLockUserInfoPageStore } from './LMLockUserInfoPageStore';

/** Settings of a lock user: name, log upload, suspend, delete. */
@observer
export class LMLockUserInfoPage extends BaseComponent<
  LMLockUserInfoPageStore,
  ScreenProps<'lockManageLockUserInfo'>
> {
  constructor(props: ScreenProps<'lockManageLockUserInfo'>) {
    super(props, new LMLockUserInfoPageStore(props.params));
  }

  override render() {
    const { user, setLogUpload, suspendOrResume, deleteUser } = this.store;
    return (
      <Page
        footer={
          <>
            <Button
              kind="quiet"
              title={user.forbidden ? '恢复使用' : '暂停使用'}
              onPress={suspendOrResume}
            />
            <Button kind="danger" title="删除用户" onPress={deleteUser} />
          </>
        }
      >
        <CellGroup>
          <NormalTextCell
            title="名称"
            content={user.userName}
            showEntryIcon
            onClick={() => this.navigate('lockManageChangeName', { type: 'user', userInfo: user })}
          />
          <SwitchCell
            title="上传开锁记录"
            // Despite its name, `logDisable` is true if the lock uploads the log.
            value={user.logDisable}
            onValueChange={setLogUpload}
          />
        </CellGroup>
      </Page>
    );
  }
}
