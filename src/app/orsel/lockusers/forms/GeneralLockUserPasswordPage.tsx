import { Button } from '@components/Button';
import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { Keyboard } from 'react-native';
import { GeneralLockUserPasswordPageStore } from './GeneralLockUserPasswordPageStore';
import { passwordChange } from './passwordChanges';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalLockUserPasswordPage: {
      /** One of the password operations in `GENERAL_LOCK_USER_REMOTE_SETTING_TYPE`. */
      operation: number;
      lockInfo: CardDeviceInfoModel;
      userInfo?: LockUserRow;
    };
  }
}

/** Sets, changes or deletes the signed-in user's password on a General lock. */
@observer
export class GeneralLockUserPasswordPage extends BaseComponent<
  GeneralLockUserPasswordPageStore,
  ScreenProps<'generalLockUserPasswordPage'>
> {
  // Must be a method: Babel breaks decorated classes with static fields.
  static navigationOptions({
    operation,
  }: ParamsOf<'generalLockUserPasswordPage'>): StackNavigationOptions {
    return { title: strings(passwordChange(operation).title) };
  }

  constructor(props: ScreenProps<'generalLockUserPasswordPage'>) {
    super(props, new GeneralLockUserPasswordPageStore(props.params));
  }

  private readonly submit = () => {
    Keyboard.dismiss();
    return this.store.submit();
  };

  override render() {
    const { change, passwords, changeField } = this.store;
    return (
      <Page footer={<Button title={strings(change.title)} onPress={this.submit} />}>
        <FieldGroup>
          {change.fields.map(([field, placeholder], index) => (
            <FormField
              key={field}
              autoFocus={index === 0}
              value={passwords[field]}
              onChange={(text) => changeField(field, text)}
              onSubmitEditing={this.submit}
              placeholder={strings(placeholder)}
              inputMode="numeric"
              secureTextEntry
              maxLength={6}
            />
          ))}
        </FieldGroup>
      </Page>
    );
  }
}
