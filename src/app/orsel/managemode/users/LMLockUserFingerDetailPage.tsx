import { Button } from '@components/Button';
import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { LMLockUserFingerDetailPageStore } from './LMLockUserFingerDetailPageStore';

@observer
export class LMLockUserFingerDetailPage extends BaseComponent<
  LMLockUserFingerDetailPageStore,
  ScreenProps<'lockManageFingerDetail'>
> {
  constructor(props: ScreenProps<'lockManageFingerDetail'>) {
    super(props, new LMLockUserFingerDetailPageStore(props.params));
  }

  protected override header() {
    return {
      headerRight: () => <HeaderButton title="完成" onPress={this.store.renameForm.save} />,
    };
  }

  override render() {
    const { renameForm, deleteFinger } = this.store;
    return (
      <Page footer={<Button kind="danger" title="删除指纹" onPress={deleteFinger} />}>
        <FieldGroup>
          <FormField
            value={renameForm.text}
            onChange={renameForm.changeText}
            onSubmitEditing={renameForm.save}
            placeholder="名称"
          />
        </FieldGroup>
      </Page>
    );
  }
}
