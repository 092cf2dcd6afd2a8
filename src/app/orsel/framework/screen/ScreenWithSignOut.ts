import { clearCache, endSession } from '@orsel/foundation/session/clearCache';
import type { OtherSignIn } from '../routes';
import { ScreenCore, type ScreenCoreProps } from './ScreenCore';

/**
 * Returns to the login screen when the account can't be used any more. `endSession` returns true only once
 * per session, so that later failures don't replace the original reason.
 */
export abstract class ScreenWithSignOut<Props extends ScreenCoreProps> extends ScreenCore<Props> {
  sessionExpireToLoginPage(): void {
    if (endSession()) {
      this.toLoginPage();
    }
  }

  /** For users who have already signed out. */
  toLoginPage(): void {
    this.props.navigation?.reset(['login']);
  }

  /** Opens the login screen because the account was signed in on another phone. */
  otherLogin(resetData: OtherSignIn | null): void {
    if (endSession()) {
      this.props.navigation?.reset(['login', { resetData }]);
    }
  }

  /** Signs out because the user's key is missing on this phone. The next sign-in restores it. */
  exceptionResetKeyStore(): void {
    clearCache();
    this.props.navigation?.reset(['login', { resetKeyStore: true }]);
  }
}
