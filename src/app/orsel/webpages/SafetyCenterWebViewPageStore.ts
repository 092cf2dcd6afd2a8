import { accounts } from '@orsel/cloud/account/AccountController';
import { cards } from '@orsel/devices/CardController';
import { identity } from '@orsel/foundation/constants/identity';
import { webPages } from '@orsel/foundation/constants/webPages';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import type { H5Message } from './bridge/H5Message';
import { FAILED, type PageCommands, type PageHost } from './bridge/PageCommand';
import { WebPageStore } from './WebPageStore';

const { H5_MESSAGE_CMD: cmd } = webPages;
// `USER_MANUAL` is the licence agreement.
const { USER_PRIVACY, USER_MANUAL } = identity.APP_DEVELOPER.APP_LICENSE_URL;

/** Store for the pages of the safety centre and the notification settings. */
export class SafetyCenterWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_OPEN_USER_PRIVACY]: () => openLegalPage(USER_PRIVACY),
    [cmd.H5_TO_MINI_APP_OPEN_USER_MANUAL]: () => openLegalPage(USER_MANUAL),
    [cmd.H5_TO_MINI_APP_REVOKE_PRIVACY]: () => this.revokePrivacy(),
    [cmd.H5_TO_MINI_APP_REVOKE_ACCOUNT]: (message) => this.revokeAccount(message),
    [cmd.H5_TO_MINI_APP_GET_SESSION_PERIOD]: sendSessionPeriod,
    [cmd.H5_TO_MINI_APP_SET_SESSION_PERIOD]: setSessionPeriod,
  };

  private revokePrivacy() {
    return this.submitChange(accounts().withdrawConsent(), {
      messageIfUserLeft: strings('done.signedOut'),
    });
  }

  /** Requests an SMS code, which the user enters on the next screen to delete the account. */
  private revokeAccount(message: H5Message) {
    return this.showLoadingWhile(
      this.request(accounts().revokeAccountReq(), {
        onSuccess: (result) => {
          if (result !== 0) {
            // The account still has devices.
            this.answerPage(message, null, FAILED);
          } else if (!this.hasUserLeft) {
            this.pageView.toRevokeAccountPage();
          }
        },
      }),
    );
  }
}

const openLegalPage = (urls: typeof USER_PRIVACY | typeof USER_MANUAL) =>
  cards().openBrowser(urls[getCurrentLocal()]);

const settingsOfUser = async () => new UserSettingDao(await globalSettingDao.getLastAccount());

async function sendSessionPeriod(message: H5Message, page: PageHost) {
  const settings = await settingsOfUser();
  page.answerPage(message, await settings.getSessionPeriod());
}

/**
 * Sets the session period in milliseconds. Ignores invalid values, which would end the session at once or
 * never.
 */
async function setSessionPeriod({ data }: H5Message) {
  // Some pages send the number as text.
  const period = typeof data === 'string' ? Number(data) : data;
  if (typeof period === 'number' && Number.isFinite(period) && period > 0) {
    const settings = await settingsOfUser();
    settings.setSessionPeriod(period);
  }
}
