import { clearCache, endSession } from '@orsel/foundation/session/clearCache';
import type { OtherSignIn } from '../routes';
import { ScreenCore, type ScreenCoreProps } from './ScreenCore';

/**
 * The ways out when the account can't go on. Each forgets the account and leads to the login, where the
 * user reads what the first of them had to say: of the same session no other changes anything.
 */
export abstract class ScreenWithAccountExits<
  Props extends ScreenCoreProps,
> extends ScreenCore<Props> {
  sessionExpireToLoginPage(): void {
    if (endSession()) {
      this.toLoginPage();
    }
  }

  /** For who has signed out already. */
  toLoginPage(): void {
    this.props.navigation?.reset(['login']);
  }

  /** The account was signed in on another phone; the login screen says when and on which. */
  otherLogin(resetData: OtherSignIn | null): void {
    if (endSession()) {
      this.props.navigation?.reset(['login', { resetData }]);
    }
  }

  /** The next sign-in restores the user's key. */
  exceptionResetKeyStore(): void {
    clearCache();
    this.props.navigation?.reset(['login', { resetKeyStore: true }]);
  }
}
