import { Button } from '@components/Button';
import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import { observer } from 'mobx-react';
import type { NewUser } from './NewUser';

export const NewUserForm = observer(function NewUserForm({ user }: { user: NewUser }) {
  const { name, changeName, create } = user;
  return (
    <Page footer={<Button title="下一步" onPress={create} />}>
      <FieldGroup>
        <FormField
          autoFocus
          value={name}
          onChange={changeName}
          onSubmitEditing={create}
          placeholder="用户名"
        />
      </FieldGroup>
    </Page>
  );
});
