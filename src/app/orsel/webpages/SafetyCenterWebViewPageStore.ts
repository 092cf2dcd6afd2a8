import { AccountController } from '@orsel/cloud/account/AccountController';
import { CardController } from '@orsel/devices/CardController';
import { identity } from '@orsel/foundation/constants/identity';
import { webPages } from '@orsel/foundation/constants/webPages';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { getCurrentLocal } from '@orsel/i18n/strings';
import type { H5Message } from './bridge/H5Message';
import { FAILED, type PageCommands, type PageHost } from './bridge/PageCommand';
import { WebPageStore } from './WebPageStore';

const { H5_MESSAGE_CMD: cmd } = webPages;
const { USER_PRIVACY, USER_MANUAL } = identity.APP_DEVELOPER.APP_LICENSE_URL;

/** The account's safety centre and its notifications. */
export class SafetyCenterWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_OPEN_USER_PRIVACY]: () => openBrowser(USER_PRIVACY),
    [cmd.H5_TO_MINI_APP_OPEN_USER_MANUAL]: () => openBrowser(USER_MANUAL),
    [cmd.H5_TO_MINI_APP_REVOKE_PRIVACY]: () => this.revokePrivacy(),
    [cmd.H5_TO_MINI_APP_REVOKE_ACCOUNT]: (message) => this.revokeAccount(message),
    [cmd.H5_TO_MINI_APP_GET_SESSION_PERIOD]: tellSessionPeriod,
    [cmd.H5_TO_MINI_APP_SET_SESSION_PERIOD]: setSessionPeriod,
  };

  /** Without consent the user can't stay. The next start asks for it, also if signing out fails. */
  private revokePrivacy() {
    globalSettingDao.setPrivacy(false);
    return this.whileLoading(
      this.request(AccountController.getInstance().logout(), () => this.pageView.exitApp()),
    );
  }

  private revokeAccount(message: H5Message) {
    return this.whileLoading(
      this.request(AccountController.getInstance().revokeAccountReq(), (answer) => {
        if (answer === 0) {
          this.pageView.toRevokeAccountPage();
        } else {
          // There are devices left.
          this.answerPage(message, null, FAILED);
        }
      }),
    );
  }
}

const openBrowser = (pages: typeof USER_PRIVACY | typeof USER_MANUAL) =>
  CardController.getInstance().openBrowser(pages[getCurrentLocal()]);

const settingsOfUser = async () => new UserSettingDao(await globalSettingDao.getLastAccount());

async function tellSessionPeriod(message: H5Message, page: PageHost) {
  const settings = await settingsOfUser();
  page.answerPage(message, await settings.getSessionPeriod());
}

/** In milliseconds. Anything else would end the session at the next touch, or never. */
async function setSessionPeriod({ data }: H5Message) {
  if (typeof data === 'number' && Number.isFinite(data) && data > 0) {
    const settings = await settingsOfUser();
    settings.setSessionPeriod(data);
  }
}
