import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { Announcement } from '@orsel/cloud/api/responses/account';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** Returns the announcements that have started and that the user hasn't seen yet. */
export async function fetchDueAnnouncements(type: number): Promise<Announcement[]> {
  const { data } = await OrselAPI.GET_ANNOUNCEMENT_LIST({ type });
  const user = Config.getInstance().getUserId();
  const started = (data ?? []).filter(
    ({ startPromptTime }) => startPromptTime <= Date.now() / 1000,
  );
  const shownFlags = await Promise.all(
    started.map(({ id }) => globalSettingDao.getAnnouncementHasShow(`${user}${id}`)),
  );
  return started.filter((_, index) => !shownFlags[index]);
}
