import { FieldGroup } from '@components/FieldGroup';
import { FormField, literal } from '@components/FormField';
import { SecretField } from '@components/PasswordField';
import { actionBound, observable } from 'mobx';
import { observer } from 'mobx-react';
import { useNoCapture } from '../usePreventScreenCapture';
import { LONGEST_PASSWORD } from './promptForWifiPassword';

const LONGEST_NAME = 32;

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
}

/** Name and password of a network that the device didn't list. */
export const WifiForm = observer(function WifiForm(props: WifiFormProps) {
  const { entry, namePlaceholder, passwordPlaceholder } = props;
  useNoCapture();
  return (
    <FieldGroup>
      <FormField
        {...literal}
        isNext
        placeholder={namePlaceholder}
        maxLength={LONGEST_NAME}
        value={entry.name}
        onChange={entry.changeName}
      />
      <SecretField
        placeholder={passwordPlaceholder}
        maxLength={LONGEST_PASSWORD}
        value={entry.password}
        onChange={entry.changePassword}
      />
    </FieldGroup>
  );
});
