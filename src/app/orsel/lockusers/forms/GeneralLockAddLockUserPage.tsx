import { Button } from '@components/Button';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { PhoneNumberForm } from '@orsel/framework/phonenumber/PhoneNumberForm';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { Keyboard, StyleSheet } from 'react-native';
import { GeneralLockAddLockUserPageStore } from './GeneralLockAddLockUserPageStore';
import type { AllLockUsers } from './showErrorIfCannotAddNumber';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalLockAddLockUserPage: { lockInfo: CardDeviceInfoModel; userList?: AllLockUsers };
  }
}

/** Invites a new user to a General lock, by phone number. */
@observer
export class GeneralLockAddLockUserPage extends BaseComponent<
  GeneralLockAddLockUserPageStore,
  ScreenProps<'generalLockAddLockUserPage'>
> {
  constructor(props: ScreenProps<'generalLockAddLockUserPage'>) {
    super(props, new GeneralLockAddLockUserPageStore(props.params));
  }

  private readonly add = () => {
    Keyboard.dismiss();
    return this.store.addLockUser();
  };

  override render() {
    const { number, userName, changeUserName, showUserNameTip } = this.store;
    return (
      <Page
        footer={
          <Button
            title={strings('generalLockAddLockUserPage.addUserButtonTitle')}
            onPress={this.add}
          />
        }
      >
        <PhoneNumberForm
          number={number}
          countryLabel={strings('generalLockAddLockUserPage.countryAndAreaTitle')}
          placeholder={strings('generalLockAddLockUserPage.phoneNumberTip')}
          // Without a user name, the text contains a double space.
          note={strings('generalLockUserPhoneNumberPage.addPhoneNumberTip2', {
            userName: '',
            appName: strings('common.appName'),
          }).replace('  ', ' ')}
          onCountryPress={() => this.navigate('phoneAreCode')}
        >
          <FormField
            value={userName}
            onChange={changeUserName}
            onSubmitEditing={this.add}
            placeholder={strings('generalLockAddLockUserPage.userNameTip')}
          />
          {showUserNameTip && (
            <Text style={[textStyles.detail, styles.tip]}>
              {strings('generalLockAddLockUserPage.userNameErrorTip')}
            </Text>
          )}
        </PhoneNumberForm>
      </Page>
    );
  }
}

const styles = StyleSheet.create({ tip: { paddingVertical: 12, color: COLOR.COLOR_DA1111 } });
