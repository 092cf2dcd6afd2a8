import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import type { OtherSignIn } from '../routes';
import { ScreenCore, type ScreenCoreProps } from './ScreenCore';

/** The ways out when the account can't go on. Each forgets the account and leads to the login. */
export abstract class ScreenWithAccountExits<
  Props extends ScreenCoreProps,
> extends ScreenCore<Props> {
  sessionExpireToLoginPage(): void {
    clearCache();
    this.toLoginPage();
  }

  /** For who has signed out already. */
  toLoginPage(): void {
    this.props.navigation?.reset(['login']);
  }

  /** The account was signed in on another phone; the login screen says when and on which. */
  otherLogin(resetData: OtherSignIn | null): void {
    clearCache();
    if (Config.getInstance().getCurrentRouteName() !== 'login') {
      this.props.navigation?.reset(['login', { resetData }]);
    }
  }

  /** The next sign-in restores the user's key. */
  exceptionResetKeyStore(): void {
    clearCache();
    this.props.navigation?.reset(['login', { resetKeyStore: true }]);
  }
}
