import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { Announcement } from '@orsel/cloud/api/responses/account';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** Those that are due and that this user has not been shown. */
export async function dueAnnouncements(type: number): Promise<Announcement[]> {
  const { data } = await OrselAPI.GET_ANNOUNCEMENT_LIST({ type });
  const user = Config.getInstance().getUserId();
  const begun = (data ?? []).filter(({ startPromptTime }) => startPromptTime <= Date.now() / 1000);
  const shown = await Promise.all(
    begun.map(({ id }) => globalSettingDao.getAnnouncementHasShow(`${user}${id}`)),
  );
  return begun.filter((_, index) => !shown[index]);
}
