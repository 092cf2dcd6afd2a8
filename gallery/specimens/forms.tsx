import { Button } from '@components/Button';
import { FormField } from '@components/FormField';
import { PhoneField } from '@components/PhoneField';
import { SecretField } from '@components/SecretField';
import { VerificationCodeInput } from '@components/VerificationCodeInput';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { NewPassword } from '@orsel/framework/widgets/NewPassword';
import { NewPasswordForm } from '@orsel/framework/widgets/NewPasswordForm';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Specimens } from '../Specimen';

const upTo = (count: number, unit: string) =>
  Array.from({ length: count }, (_, index) => `${twoDigits(index)}${unit}`);

/** Where something is typed or picked. */
export const forms: Specimens = {
  Fields: () => <Fields />,
  'Code of an SMS': (screen) => (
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
  'One wheel': (screen) =>
    showWheelPicker(screen, {
      title: 'Select Time',
      wheels: [upTo(24, ':00')],
      selected: [9],
      onConfirm: (places) => screen.showHUDMessage(`onConfirm([${places}])`),
    }),
  'Five wheels': (screen) =>
    showWheelPicker(screen, {
      title: '请选择生效时间',
      wheels: [
        Array.from({ length: 99 }, (_, index) => `${2027 + index}年`),
        upTo(13, '月').slice(1),
        upTo(32, '日').slice(1),
        upTo(24, '时'),
        ['00分', '15分', '30分', '45分'],
      ],
      selected: [0, 5, 14, 10, 1],
      // No day after the 28th.
      correct: (places) =>
        places.map((place, wheel) => (wheel === 2 ? Math.min(place, 27) : place)),
      onConfirm: (places) => screen.showHUDMessage(`onConfirm([${places}])`),
    }),
};

function Fields() {
  const [name, setName] = useState('Front door');
  const [phone, setPhone] = useState('');
  const [password, setPassword] = useState('correct horse');
  return (
    <View style={styles.form}>
      <FormField placeholder="Please enter a username" value={name} onChange={setName} />
      <PhoneField
        placeholder="Enter phone number"
        value={phone}
        onChange={setPhone}
        maxLength={11}
      />
      <PhoneField placeholder="Your number" value="13800000001" maxLength={11} />
      <SecretField placeholder="Wi-Fi password" value={password} onChange={setPassword} />
      <Button title="Save" onPress={() => undefined} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { padding: 20, gap: 12 },
  code: { paddingTop: 60 },
});
