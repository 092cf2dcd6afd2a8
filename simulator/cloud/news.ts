import type { Announcement, AppUpgrade } from '@orsel/cloud/api/responses/account';
import { perWorld } from '../world/perWorld';

export const news = perWorld(() => ({
  upgrade: undefined as AppUpgrade | undefined,
  announcements: [] as Announcement[],
}));
