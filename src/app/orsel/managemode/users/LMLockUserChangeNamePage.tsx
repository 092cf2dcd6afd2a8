import { Button } from '@components/Button';
import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { LMLockUserChangeNamePageStore } from './LMLockUserChangeNamePageStore';

/** Renames a user, a phone or a card. */
@observer
export class LMLockUserChangeNamePage extends BaseComponent<
  LMLockUserChangeNamePageStore,
  ScreenProps<'lockManageChangeName'>
> {
  constructor(props: ScreenProps<'lockManageChangeName'>) {
    super(props, new LMLockUserChangeNamePageStore(props.params));
  }

  override render() {
    const { text, changeText, save } = this.store.renameForm;
    return (
      <Page footer={<Button title="完成" onPress={save} />}>
        <FieldGroup>
          <FormField
            autoFocus
            value={text}
            onChange={changeText}
            onSubmitEditing={save}
            placeholder="名称"
          />
        </FieldGroup>
      </Page>
    );
  }
}
