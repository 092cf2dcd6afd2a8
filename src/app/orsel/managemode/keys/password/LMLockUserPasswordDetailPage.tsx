import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LMLockUserPasswordDetailPageStore } from './LMLockUserPasswordDetailPageStore';

export class LMLockUserPasswordDetailPage extends BaseComponent<
  LMLockUserPasswordDetailPageStore,
  ScreenProps<'lockManagePasswordDetail'>
> {
  constructor(props: ScreenProps<'lockManagePasswordDetail'>) {
    super(props, new LMLockUserPasswordDetailPageStore(props.params));
  }

  override render() {
    const { changePassword, deletePassword } = this.store;
    return (
      <Page footer={<Button kind="danger" title="删除密码" onPress={deletePassword} />}>
        <CellGroup>
          <NormalTextCell title="修改密码" showEntryIcon onClick={changePassword} />
        </CellGroup>
      </Page>
    );
  }
}
