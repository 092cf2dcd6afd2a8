import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { PhoneNumberForm } from '@orsel/framework/phonenumber/PhoneNumberForm';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { Keyboard, StyleSheet } from 'react-native';
import { GeneralLockUserPhoneNumberPageStore } from './GeneralLockUserPhoneNumberPageStore';
import type { AllLockUsers } from './showErrorIfCannotAddNumber';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalLockUserPhoneNumberPage: {
      /** True if the user has a phone number, which this screen then shows and deletes. False to add one. */
      enable: boolean;
      lockInfo: CardDeviceInfoModel;
      userInfo: LockUserRow;
      userList?: AllLockUsers;
    };
  }
}

/** Adds or deletes the phone number with which a General lock user signs in to the app. */
export class GeneralLockUserPhoneNumberPage extends BaseComponent<
  GeneralLockUserPhoneNumberPageStore,
  ScreenProps<'generalLockUserPhoneNumberPage'>
> {
  static readonly navigationOptions = ({
    enable: hasPhoneNumber,
  }: ParamsOf<'generalLockUserPhoneNumberPage'>): StackNavigationOptions =>
    hasPhoneNumber ? { title: strings('generalLockUserPhoneNumberPage.headerTitle2') } : {};

  constructor(props: ScreenProps<'generalLockUserPhoneNumberPage'>) {
    super(props, new GeneralLockUserPhoneNumberPageStore(props.params));
  }

  private readonly add = () => {
    Keyboard.dismiss();
    return this.store.addPhoneNumber();
  };

  override render() {
    return this.props.params.enable ? this.renderKnownNumber() : this.renderForm();
  }

  private renderKnownNumber() {
    const { countryCode, phoneNumber } = this.props.params.userInfo;
    return (
      <Page
        footer={
          <Button
            kind="danger"
            title={strings('generalLockUserPhoneNumberPage.deletePhoneNumberButtonTitle')}
            onPress={this.store.deletePhoneNumber}
          />
        }
      >
        <Text style={styles.number}>
          {countryCode ? `+${countryCode}-${phoneNumber}` : phoneNumber}
        </Text>
      </Page>
    );
  }

  private renderForm() {
    const { userName } = this.props.params.userInfo;
    return (
      <Page footer={<Button title={strings('common.confirmTxt')} onPress={this.add} />}>
        <PhoneNumberForm
          number={this.store.number}
          title={strings('generalLockUserPhoneNumberPage.addPhoneNumberTip', { userName })}
          countryLabel={strings('generalLockAddLockUserPage.countryAndAreaTitle')}
          placeholder={strings('generalLockUserPhoneNumberPage.phoneNumberTip')}
          note={strings('generalLockUserPhoneNumberPage.addPhoneNumberTip2', {
            userName: `“${userName}”`,
            appName: strings('common.appName'),
          })}
          onCountryPress={() => this.navigate('phoneAreCode')}
          onSubmit={this.add}
        />
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  number: { marginVertical: 40, fontSize: 28, lineHeight: 36, textAlign: 'center' },
});
