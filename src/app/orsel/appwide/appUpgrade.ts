import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { getBuildNumber, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** How often in a row the automatic check passes over a version that the user has put off. */
const MAX_SKIPPED_PROMPTS = 5;
const OPTIONAL = 0;

/** Null: this is the newest version. */
async function fetchUpgrade(): Promise<AppUpgrade | null> {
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
  const upgradeInfo = await fetchUpgrade();
  const isSkipped = autoCheck && upgradeInfo && (await skipPrompt(upgradeInfo));
  return isSkipped ? undefined : { upgradeInfo, autoCheck };
}

async function skipPrompt({ type, innerVersion }: AppUpgrade): Promise<boolean> {
  const last = await globalSettingDao.getAPPUpgradeDialogCount();
  if (
    type !== OPTIONAL ||
    last.innerVersion !== innerVersion ||
    last.count >= MAX_SKIPPED_PROMPTS
  ) {
    return false;
  }
  globalSettingDao.setAPPUpgradeDialogCount(last.count + 1, innerVersion);
  return true;
}

export const checkAppHasNewVersion = async () => (await fetchUpgrade()) !== null;
