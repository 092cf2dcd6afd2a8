/*
 * Draws both steps of changing the phone number, with the store's isOriginalPhoneNumber choosing
 * between them. The first step shows the current number and checks the code sent to it; the second
 * takes a new number and makes the change. Each step is a route of its own and creates its own
 * store, so the second has to request a code again.
 */
import { Button } from '@components/Button';
import { PhoneField } from '@components/PhoneField';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { CountryRow } from '@orsel/framework/phonenumber/CountryRow';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { CodeField } from '../signin/CodeField';
import { ChangePhoneNumberPageStore } from './ChangePhoneNumberPageStore';

/**
 * Adds the two routes to the app's shared parameter type, which is what lets ScreenProps and
 * navigation calls check their parameters.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    changePhoneNumber: { isOriginalPhoneNumber: boolean };
    confirmChangePhoneNumber: { isOriginalPhoneNumber: boolean };
  }
}

type Props = ScreenProps<'changePhoneNumber'> | ScreenProps<'confirmChangePhoneNumber'>;

/** Changes the account's phone number in two steps with the same layout. */
@observer
export class ChangePhoneNumberPage extends BaseComponent<ChangePhoneNumberPageStore, Props> {
  constructor(props: Props) {
    // Read once, when the page is created. A page never turns from one step into the other.
    super(props, new ChangePhoneNumberPageStore(props.params.isOriginalPhoneNumber));
  }

  override render() {
    const { store } = this;
    const isFirstStep = store.isOriginalPhoneNumber;
    // The button and the code field share this handler, so submitting from the keyboard does the
    // same as pressing the button.
    const [title, onSubmit] = isFirstStep
      ? ['下一步', store.checkVerifyCode]
      : ['确定修改', store.confirmChangePhoneNumber];
    // In the first step the phone field gets the account's number and no onChange, so an edit
    // can't reach store.number. The country can be picked in both steps.
    return (
      <View style={styles.fill}>
        <CountryRow
          label="国家/地区"
          country={store.number.country}
          onPress={() => this.navigate('phoneAreCode')}
        />
        <PhoneField
          value={isFirstStep ? store.account : store.number.digits}
          onChange={isFirstStep ? undefined : store.number.change}
          onSubmit={store.getVerifyCode}
          placeholder="请输入手机号"
        />
        <CodeField
          sms={store.sms}
          placeholder="请输入验证码"
          maxLength={10}
          caption={store.verifyText}
          onSend={store.getVerifyCode}
          onSubmit={onSubmit}
        />
        <View style={styles.button}>
          <Button title={title} onPress={onSubmit} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  fill: { flex: 1, paddingHorizontal: 24, paddingTop: 8 },
  button: { marginTop: 32 },
});
