import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { getBuildNumber, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** After the user has postponed an update, this many automatic checks don't show it. */
const MAX_SKIPPED_PROMPTS = 5;
const OPTIONAL = 0;

async function fetchUpgrade(): Promise<AppUpgrade | null> {
  const { data } = await OrselAPI.CHECK_APP_UPGRADE({
    innerVersion: getBuildNumber(),
    platform: isiOS() ? 1 : 2,
  });
  // Without a version there is nothing to install, and a forced update would lock the user out.
  return data?.version ? data : null;
}

export interface UpgradeCheck {
  upgradeInfo: AppUpgrade | null;
  /** True if the user didn't ask for the check. */
  autoCheck: boolean;
}

/** Resolves with undefined if the update should not be shown this time. */
export async function checkAPPUpgrade(autoCheck: boolean): Promise<UpgradeCheck | undefined> {
  const upgradeInfo = await fetchUpgrade();
  const isSkipped = autoCheck && upgradeInfo && (await skipPostponedPrompt(upgradeInfo));
  return isSkipped ? undefined : { upgradeInfo, autoCheck };
}

/** Returns true if the user has recently postponed this update, and counts the check. */
async function skipPostponedPrompt({ type, innerVersion }: AppUpgrade): Promise<boolean> {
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
