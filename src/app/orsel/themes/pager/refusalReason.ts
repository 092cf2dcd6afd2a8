import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { themes as constants } from '@orsel/foundation/constants/themes';
import { Config } from '@orsel/foundation/session/Config';
import { ADMINISTRATOR } from '@orsel/framework/lock/appUser';
import type { Theme, ThemeInfo } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { hasFreeSlot, type ThemeAction } from '../themeRules';

const { NOT_SET } = constants.THEME_DOWNLOAD_STATE;

/** For locks without user roles, only the cloud checks the permission. */
const canRemove = (card: CardDeviceInfoModel) =>
  !card.isSupportLockUserRole() || card.appUserRole === ADMINISTRATOR;

const canDelete = (card: CardDeviceInfoModel, { themeUploadUid }: Theme) =>
  canRemove(card) || String(themeUploadUid) === Config.getInstance().getUserId();

const reasonUnless = (isAllowed: boolean, reason: StringKey) =>
  isAllowed ? undefined : strings(reason);

/** Returns an error text if the action isn't allowed. */
export function refusalReason(
  action: ThemeAction,
  theme: Theme,
  card: CardDeviceInfoModel,
  library: ThemeInfo,
): string | undefined {
  switch (action) {
    case 'set':
      // The account for app store reviewers can't set themes.
      return Config.getInstance().getIsTestAccount()
        ? 'Device is offline'
        : reasonUnless(
            // A theme that is already on the lock needs no free slot.
            theme.themeDownload !== NOT_SET || hasFreeSlot(library),
            'customThemeSelectThemePage.themeCountLimitTip',
          );
    case 'delete':
      return reasonUnless(
        canDelete(card, theme),
        'customThemeSelectThemePage.themeDeleteFailedTitle',
      );
    case 'cancelDelete':
      return reasonUnless(
        canDelete(card, theme),
        'customThemeSelectThemePage.themeRevocationDeleteFailedTitle',
      );
    case 'remove':
      return reasonUnless(canRemove(card), 'customThemeSelectThemePage.themeRemoveFailedTitle');
    case 'cancelRemove':
      return reasonUnless(
        canRemove(card),
        'customThemeSelectThemePage.themeRevocationRemoveFailedTitle',
      );
  }
}
