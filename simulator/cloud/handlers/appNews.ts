import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { handleCalls } from '../CallHandlers';
import { news } from '../news';

export const appNews = handleCalls(orselAccountCalls, {
  CHECK_APP_UPGRADE({ world, fields }) {
    const { upgrade } = news(world);
    return upgrade && upgrade.innerVersion > Number(fields.innerVersion) ? upgrade : undefined;
  },

  GET_ANNOUNCEMENT_LIST: ({ world, fields }) =>
    news(world).announcements.filter(({ type }) => type === fields.type),
});
