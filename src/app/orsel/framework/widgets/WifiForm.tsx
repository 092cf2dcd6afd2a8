import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { SecretField } from '@components/SecretField';
import { actionBound, observable } from 'mobx';
import { observer } from 'mobx-react';
import { useNoCapture } from '../useNoCapture';

/** A network that the user types in, as a store holds it. Nothing of it is trimmed. */
export class WifiEntry {
  @observable accessor name = '';
  @observable accessor password = '';

  @actionBound changeName(name: string): void {
    this.name = name;
  }

  @actionBound changePassword(password: string): void {
    this.password = password;
  }
}

interface WifiFormProps {
  entry: WifiEntry;
  namePlaceholder: string;
  passwordPlaceholder: string;
  /** Of either text, where the other one is left out. */
  maxLength?: number;
  maxPasswordLength?: number;
}

/** Name and password of a network that the device didn't list. */
export const WifiForm = observer(function WifiForm(props: WifiFormProps) {
  const { entry, namePlaceholder, passwordPlaceholder, maxLength = 32 } = props;
  const { maxPasswordLength = maxLength } = props;
  useNoCapture();
  return (
    <FieldGroup>
      <FormField
        isNext
        placeholder={namePlaceholder}
        maxLength={maxLength}
        value={entry.name}
        onChange={entry.changeName}
      />
      <SecretField
        placeholder={passwordPlaceholder}
        maxLength={maxPasswordLength}
        value={entry.password}
        onChange={entry.changePassword}
      />
    </FieldGroup>
  );
});
