import { FieldGroup } from '@components/FieldGroup';
import { FormField, noAutocorrect } from '@components/FormField';
import { PasswordField } from '@components/PasswordField';
import { actionBound, observable } from 'mobx';
import { observer } from 'mobx-react';
import { usePreventScreenCapture } from '../usePreventScreenCapture';
import { MAX_WIFI_PASSWORD_LENGTH } from './promptForWifiPassword';

const MAX_NAME_LENGTH = 32;

/**
 * Name and password of a network that the device hasn't found. Don't trim them: blanks at the ends are
 * significant.
 */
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

export const WifiForm = observer(function WifiForm(props: WifiFormProps) {
  const { entry, namePlaceholder, passwordPlaceholder } = props;
  usePreventScreenCapture();
  return (
    <FieldGroup>
      <FormField
        {...noAutocorrect}
        autoFocus
        placeholder={namePlaceholder}
        maxLength={MAX_NAME_LENGTH}
        value={entry.name}
        onChange={entry.changeName}
      />
      <PasswordField
        placeholder={passwordPlaceholder}
        maxLength={MAX_WIFI_PASSWORD_LENGTH}
        value={entry.password}
        onChange={entry.changePassword}
      />
    </FieldGroup>
  );
});
