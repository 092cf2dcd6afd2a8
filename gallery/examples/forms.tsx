import { Button } from '@components/Button';
import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import { PasswordField } from '@components/PasswordField';
import { PhoneField } from '@components/PhoneField';
import { VerificationCodeInput } from '@components/VerificationCodeInput';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import { PhoneNumberForm } from '@orsel/framework/phonenumber/PhoneNumberForm';
import { NewPassword } from '@orsel/framework/widgets/NewPassword';
import { NewPasswordForm } from '@orsel/framework/widgets/NewPasswordForm';
import { promptForWifiPassword } from '@orsel/framework/widgets/promptForWifiPassword';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { WifiEntry, WifiForm } from '@orsel/framework/widgets/WifiForm';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Examples } from '../Example';

const noop = () => undefined;

const numbersBelow = (count: number, unit: string) =>
  Array.from({ length: count }, (_, index) => `${twoDigits(index)}${unit}`);

export const forms: Examples = {
  Fields: () => <Fields />,
  'SMS code': (screen) => (
    <View style={styles.code}>
      <VerificationCodeInput finish={(code) => screen.showHUDMessage(`finish('${code}')`)} />
    </View>
  ),
  'New lock password': (screen) => (
    <NewPasswordForm
      entry={
        new NewPassword(
          { pageView: screen },
          {
            prompts: ['请输入开锁密码', '请再次输入开锁密码'],
            save: (password) => screen.showHUDMessage(`save('${password}')`),
          },
        )
      }
    />
  ),
  'Phone number': (screen) => (
    <Page footer={<Button title="Add" onPress={noop} />}>
      <PhoneNumberForm
        number={new PhoneNumber(screen.store)}
        countryLabel={strings('loginPage.countryOrRegion')}
        placeholder={strings('loginPage.pleaseInputPhone')}
        onCountryPress={noop}
      />
    </Page>
  ),
  'Wi-Fi network, typed': () => (
    <Page footer={<Button title={strings('common.completeTxt')} onPress={noop} />}>
      <WifiForm
        entry={new WifiEntry()}
        namePlaceholder={strings('sanitizerWiFiSetPage.networkNameInputPlaceholder')}
        passwordPlaceholder={strings('sanitizerWiFiSetPage.passwordInputPlaceholder')}
      />
    </Page>
  ),
  'Wi-Fi password': async (screen) => {
    const password = await promptForWifiPassword(screen, {
      title: 'Robin at home',
      placeholder: strings('sanitizerWiFiListPage.passwordInputPlaceholder'),
      confirmText: strings('sanitizerWiFiListPage.connectButtonTitle'),
    });
    screen.showHUDMessage(String(password));
  },
  'Picker with one wheel': async (screen) => {
    const positions = await showWheelPicker(screen, {
      title: 'Select Time',
      wheels: [numbersBelow(24, ':00')],
      selected: [9],
    });
    screen.showHUDMessage(String(positions));
  },
  'Picker with five wheels': async (screen) => {
    const positions = await showWheelPicker(screen, {
      title: '请选择生效时间',
      wheels: [
        Array.from({ length: 99 }, (_, index) => `${2027 + index}年`),
        numbersBelow(13, '月').slice(1),
        numbersBelow(32, '日').slice(1),
        numbersBelow(24, '时'),
        ['00分', '15分', '30分', '45分'],
      ],
      selected: [0, 5, 14, 10, 1],
      // Limits the day to the 28th, which every month has.
      constrain: (positions) =>
        positions.map((position, wheel) => (wheel === 2 ? Math.min(position, 27) : position)),
    });
    screen.showHUDMessage(String(positions));
  },
};

function Fields() {
  const [name, setName] = useState('Front door');
  const [phone, setPhone] = useState('');
  const [password, setPassword] = useState('correct horse');
  return (
    <Page footer={<Button title="Save" onPress={noop} />}>
      <FieldGroup title="Front door" note="Everybody in the family sees the name.">
        <FormField placeholder="Please enter a username" value={name} onChange={setName} />
        <PhoneField placeholder="Enter phone number" value={phone} onChange={setPhone} />
        <PhoneField placeholder="Your number" value="13800000001" />
        <PasswordField placeholder="Wi-Fi password" value={password} onChange={setPassword} />
      </FieldGroup>
    </Page>
  );
}

const styles = StyleSheet.create({
  code: { paddingTop: 60 },
});
