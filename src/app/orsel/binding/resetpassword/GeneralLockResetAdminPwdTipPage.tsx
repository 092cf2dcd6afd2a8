/*
 * An administrator sees the lock's name, the code to type on it and how long the code is valid.
 * The page hands the text of the QR code to its store, which requests the result when the screen
 * mounts. Until that result arrives the page is blank, and it stays blank after an error, which
 * the store reports in a popup.
 */
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { GeneralLockResetAdminPwdTipPageStore } from './GeneralLockResetAdminPwdTipPageStore';

/**
 * Merges this screen's parameters into the shared route types, which is what lets `ScreenProps`
 * accept the route's name.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** JSON data from the lock's QR code. */
    generalLockResetAdminPwdTipPage: { params: string };
  }
}

/** Shows the code that an administrator types on the lock to reset its password. */
@observer
export class GeneralLockResetAdminPwdTipPage extends BaseComponent<
  GeneralLockResetAdminPwdTipPageStore,
  ScreenProps<'generalLockResetAdminPwdTipPage'>
> {
  constructor(props: ScreenProps<'generalLockResetAdminPwdTipPage'>) {
    // The first `params` holds the route's parameters, the second is the JSON text in them. The
    // store receives it only here, so a later change of the props wouldn't reach it.
    super(props, new GeneralLockResetAdminPwdTipPageStore(props.params.params));
  }

  override render() {
    // Reading the observable during rendering makes the observer render again once the store sets
    // it.
    const { result } = this.store;
    return (
      <Page backgroundColor={COLOR.COLOR_WHITE}>
        {result && (
          <>
            <Text style={textStyles.body}>
              {strings('generalLockResetAdminPwdTipPage.resetLockTip1')}“
              <Text style={styles.name}>{result.lockName}</Text>”
              {strings('generalLockResetAdminPwdTipPage.resetLockTip2')}
            </Text>
            <Text style={styles.code}>{result.checkCode}</Text>
            <Text style={[textStyles.detail, styles.centred]}>
              {strings('generalLockResetAdminPwdTipPage.validDateTip', {
                time: result.expireTime,
              })}
            </Text>
          </>
        )}
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  name: { fontWeight: '600' },
  code: {
    marginTop: 24,
    fontSize: 35,
    lineHeight: 48,
    fontWeight: '700',
    letterSpacing: 4,
    // `checkCode` ends with two spaces. This is their width, so that the digits are centred.
    paddingLeft: 28,
    textAlign: 'center',
    color: COLOR.COLOR_141418,
  },
  centred: { textAlign: 'center' },
});
