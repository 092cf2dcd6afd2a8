import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { themes as constants } from '@orsel/foundation/constants/themes';
import { Config } from '@orsel/foundation/session/Config';
import { ADMINISTRATOR } from '@orsel/framework/lock/appUser';
import type { Theme, ThemeInfo } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { hasFreeSlot, type ThemeAction } from '../themeRules';

const { NOT_SET } = constants.THEME_DOWNLOAD_STATE;

/** On locks without roles the cloud alone decides. */
const mayRemove = (card: CardDeviceInfoModel) =>
  !card.isSupportLockUserRole() || card.appUserRole === ADMINISTRATOR;

const mayDelete = (card: CardDeviceInfoModel, { themeUploadUid }: Theme) =>
  mayRemove(card) || String(themeUploadUid) === Config.getInstance().getUserId();

const unless = (isAllowed: boolean, reason: StringKey) => (isAllowed ? undefined : strings(reason));

/** Why the lock is not to be asked for this. */
export function refusalReason(
  action: ThemeAction,
  theme: Theme,
  card: CardDeviceInfoModel,
  library: ThemeInfo,
): string | undefined {
  switch (action) {
    case 'set':
      return Config.getInstance().getIsTestAccount()
        ? 'Device is offline'
        : unless(
            theme.themeDownload !== NOT_SET || hasFreeSlot(library),
            'customThemeSelectThemePage.themeCountLimitTip',
          );
    case 'delete':
      return unless(mayDelete(card, theme), 'customThemeSelectThemePage.themeDeleteFailedTitle');
    case 'cancelDelete':
      return unless(
        mayDelete(card, theme),
        'customThemeSelectThemePage.themeRevocationDeleteFailedTitle',
      );
    case 'remove':
      return unless(mayRemove(card), 'customThemeSelectThemePage.themeRemoveFailedTitle');
    case 'cancelRemove':
      return unless(mayRemove(card), 'customThemeSelectThemePage.themeRevocationRemoveFailedTitle');
  }
}
