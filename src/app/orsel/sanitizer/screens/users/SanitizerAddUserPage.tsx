/*
 * Shows a form for a phone number and its country, with a button that shares the sanitizer with
 * that number. The form works on `store.number`, and both the button and the form's submit action
 * run `add`, so they behave alike. The store checks the number, sends it and leads on to the new
 * user's page.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { PhoneNumberForm } from '@orsel/framework/phonenumber/PhoneNumberForm';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { Keyboard } from 'react-native';
import { SanitizerAddUserPageStore } from './SanitizerAddUserPageStore';

/** Shares a sanitizer with another user by phone number. */
export class SanitizerAddUserPage extends BaseComponent<
  SanitizerAddUserPageStore,
  ScreenProps<'sanitizerAddUserPage'>
> {
  constructor(props: ScreenProps<'sanitizerAddUserPage'>) {
    const { deviceInfo, userList } = props.params;
    super(props, new SanitizerAddUserPageStore(deviceInfo, userList));
  }

  /**
   * An arrow function, so that `this` is still the page when the button or the form calls it.
   */
  private readonly add = () => {
    Keyboard.dismiss();
    return this.store.addUser();
  };

  override render() {
    return (
      <Page
        footer={
          <Button title={strings('sanitizerAddUserPage.addButtonTitle')} onPress={this.add} />
        }
      >
        <PhoneNumberForm
          number={this.store.number}
          countryLabel={strings('sanitizerAddUserPage.areaTitle')}
          placeholder={strings('sanitizerAddUserPage.numberInputPlaceholder')}
          onCountryPress={() => this.navigate('phoneAreCode')}
          onSubmit={this.add}
        />
      </Page>
    );
  }
}
