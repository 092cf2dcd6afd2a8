/*
 * Shows a form with a secret, an algorithm and a number of digits, and a button that asks the
 * store for a password. The fields take their text from the store and send each edit back through
 * `store.write`. Apart from limiting the digits to one character, the page checks nothing; the
 * store does so when the button is pressed.
 */
import { Button } from '@components/Button';
import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Header } from '@orsel/framework/header/Header';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { BleUnlockPageStore } from './BleUnlockPageStore';

/** Test screen that generates one-time passwords from a secret. */
@observer
export class BleUnlockPage extends BaseComponent<BleUnlockPageStore> {
  /**
   * In earlier versions, a press on this screen's tab unlocked the selected lock instead of opening the
   * screen.
   */
  static onTabPress(): void {
    // Names no lock, because `HomePageStore` listens for this event and looks up the selected lock
    // itself. Being static, the method needs no instance of this page.
    AppEventBus.emit(EventType.EVENT_TYPE_ON_START_BLE_UNLOCK);
  }

  constructor(props: ScreenProps) {
    super(props, new BleUnlockPageStore());
  }

  override render() {
    const { store } = this;
    // The password appears once `otpPwd` isn't empty. Editing a field doesn't clear it, so it
    // belongs to the inputs of the last successful press, which may differ from the text now in
    // the fields.
    return (
      <Page inTab header={<Header color={COLOR.mainColor} />}>
        <FieldGroup title="Secret: ">
          <FormField
            placeholder="密钥"
            value={store.otpSecret}
            onChange={(text) => store.write('otpSecret', text)}
          />
        </FieldGroup>
        <FieldGroup title="Algorithm: " note="仅支持SHA1,SHA256,SHA512,MD5四种,不区分大小写">
          <FormField
            placeholder="加密方式"
            value={store.otpAlgorithm}
            onChange={(text) => store.write('otpAlgorithm', text)}
          />
        </FieldGroup>
        <FieldGroup title="Digits: ">
          <FormField
            placeholder="密码位数(6-8)"
            inputMode="numeric"
            maxLength={1}
            value={store.otpDigits}
            onChange={(text) => store.write('otpDigits', text)}
          />
        </FieldGroup>
        <Button title="生成临时密码" onPress={store.generateOTPPwd} />
        {store.otpPwd !== '' && <Text style={textStyles.body}>{`OTP密码:${store.otpPwd}`}</Text>}
      </Page>
    );
  }
}
