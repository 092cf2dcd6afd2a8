/*
 * Lays out the sign-in form on top of a LoginPageStore, which holds the state and takes the
 * decisions. The user enters a number, accepts the terms and requests a code; the store then opens
 * a captcha, whose modal covers the form until it is done. After that the SMS is sent, and the
 * code signs the user in. As an observer, the page redraws when the store's observables change, so
 * it needs no state of its own.
 */
import { Button } from '@components/Button';
import { Inert } from '@components/Inert';
import { LiveText } from '@components/LiveText';
import { Page } from '@components/Page';
import { PhoneField } from '@components/PhoneField';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { LicenseConsent } from '@orsel/framework/dialogs/LicenseConsent';
import { Header } from '@orsel/framework/header/Header';
import { CountryRow } from '@orsel/framework/phonenumber/CountryRow';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { CodeField } from './CodeField';
import { LoginCaptchaModal } from './captcha/LoginCaptchaModal';
import { LoginPageStore } from './LoginPageStore';

/** Signs the user in with their phone number and a code sent by SMS. */
@observer
export class LoginPage extends BaseComponent<LoginPageStore, ScreenProps<'login'>> {
  constructor(props: ScreenProps<'login'>) {
    // The route's params matter to the store from the start: resetKeyStore decides whether the tip
    // about restoring the key shows at first, and resetData is passed on to showOtherSignIns when
    // the page mounts.
    super(props, new LoginPageStore(props.params));
  }

  override render() {
    const { store } = this;
    // A non-empty id means that a captcha is open. The form then stays mounted, which keeps its
    // fields and scroll position, but Inert blocks it. The modal has to be a sibling of Inert,
    // because inside it the captcha would be blocked too.
    const hasCaptcha = store.captcha.id !== '';
    return (
      <View style={styles.fill}>
        <Inert when={hasCaptcha} style={styles.fill}>
          <Page header={<Header />} backgroundColor={COLOR.COLOR_WHITE}>
            <View style={styles.content}>
              {!store.isNetwork && (
                <LiveText style={[textStyles.detail, styles.offline]}>
                  {strings('errorMessage.networkError')}
                </LiveText>
              )}
              {store.hideLogo ? <CompactTitle /> : <Welcome />}
              {this.renderFields()}
              {store.resetKeyStore && (
                <Text style={textStyles.caption}>{strings('loginPage.restoreKeyServiceTip')}</Text>
              )}
              <View style={styles.consent}>
                <LicenseConsent
                  checked={store.agreePrivacy}
                  onChange={store.agree}
                  sentence={[
                    strings('loginPage.licenseTip1'),
                    strings('loginPage.licenseTip2'),
                    strings('loginPage.licenseTip3'),
                    strings('loginPage.licenseTip4'),
                  ]}
                />
              </View>
              <Button title={strings('loginPage.loginBtnTxt')} onPress={store.login} />
            </View>
          </Page>
        </Inert>
        {hasCaptcha && <LoginCaptchaModal captcha={store.captcha} />}
      </View>
    );
  }

  /**
   * Submitting from the keyboard does the same as the buttons: the number field requests the SMS
   * and the code field signs in. Both ways share one function of the store, so its
   * ignoreWhilePending guard also covers a key and a button pressed in quick succession. Called as
   * a method from render, this part is tracked by the page's own observer.
   */
  private renderFields() {
    const { store } = this;
    return (
      <View>
        <CountryRow
          label={strings('loginPage.countryOrRegion')}
          country={store.number.country}
          onPress={() => this.navigate('phoneAreCode')}
        />
        <PhoneField
          value={store.number.digits}
          onChange={store.number.change}
          onSubmit={store.sendCode}
          placeholder={strings('loginPage.pleaseInputPhone')}
        />
        <CodeField
          sms={store.sms}
          placeholder={strings('loginPage.pleaseInputSMS')}
          maxLength={8}
          caption={store.verifyText}
          onSend={store.sendCode}
          onSubmit={store.login}
        />
      </View>
    );
  }
}

/**
 * Shown while hideLogo is false, which means that the keyboard is closed or the phone has room for
 * both.
 */
function Welcome() {
  return (
    <View style={styles.welcome}>
      <Text role="heading" style={textStyles.heading}>
        {strings('loginPage.welcomeTip')}
      </Text>
      <Text style={textStyles.detail}>{strings('loginPage.autoCreateAccount')}</Text>
    </View>
  );
}

/**
 * Takes the place of Welcome while the keyboard is open, with one line instead of two texts and
 * less padding, so that the fields move up. It keeps the heading role, so assistive technology
 * finds a heading in either state.
 */
function CompactTitle() {
  return (
    <Text role="heading" style={[textStyles.title, styles.compactTitle]}>
      {strings('loginPage.mobileQuickLogin')}
    </Text>
  );
}

/**
 * The outer View and Inert both need fill: if either lacked it, the page inside couldn't stretch
 * to the height of the screen.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingHorizontal: 8, gap: 8 },
  offline: { color: COLOR.COLOR_D4728D },
  welcome: { paddingTop: 16, paddingBottom: 24, gap: 6 },
  // Aligns the checkbox, not its larger touch target, with the fields.
  consent: { marginLeft: -10, paddingVertical: 8 },
  compactTitle: { textAlign: 'center', paddingBottom: 12 },
});
