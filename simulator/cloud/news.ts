import type { Announcement, AppUpgrade } from '@orsel/cloud/api/responses/account';
import { perWorld } from '../world/perWorld';

/** What the platform has to tell all its users. */
export const news = perWorld(() => ({
  upgrade: undefined as AppUpgrade | undefined,
  announcements: [] as Announcement[],
}));
