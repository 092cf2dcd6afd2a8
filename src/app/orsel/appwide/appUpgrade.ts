import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { getBuildNumber, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** How often in a row the automatic check passes over a version that the user has put off. */
const HELD_BACK = 5;
const OPTIONAL = 0;

/** Null: this is the newest version. */
async function offeredUpgrade(): Promise<AppUpgrade | null> {
  const { data } = await OrselAPI.CHECK_APP_UPGRADE({
    innerVersion: getBuildNumber(),
    platform: isiOS() ? 1 : 2,
  });
  // Without a version there is nothing to install, yet a forced upgrade would lock the user out.
  return data?.version ? data : null;
}

export interface UpgradeCheck {
  upgradeInfo: AppUpgrade | null;
  /** Nobody has asked: the user hears only of a newer version. */
  autoCheck: boolean;
}

/** Nothing when the user is not to be bothered this time. */
export async function checkAPPUpgrade(autoCheck: boolean): Promise<UpgradeCheck | undefined> {
  const upgradeInfo = await offeredUpgrade();
  const isHeldBack = autoCheck && upgradeInfo && (await holdBack(upgradeInfo));
  return isHeldBack ? undefined : { upgradeInfo, autoCheck };
}

async function holdBack({ type, innerVersion }: AppUpgrade): Promise<boolean> {
  const last = await globalSettingDao.getAPPUpgradeDialogCount();
  if (type !== OPTIONAL || last.innerVersion !== innerVersion || last.count >= HELD_BACK) {
    return false;
  }
  globalSettingDao.setAPPUpgradeDialogCount(last.count + 1, innerVersion);
  return true;
}

export const checkAppHasNewVersion = async () => (await offeredUpgrade()) !== null;
