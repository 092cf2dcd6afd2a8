import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { withReactKeys } from '@orsel/lockfamilies/withReactKeys';

/** The first `page` is 1. */
export async function getMyMessageList(page: number, pageSize: number) {
  const { data } = await OrselAPI.GET_MY_MESSAGE_LIST({ page, pageSize });
  return withReactKeys(data);
}

/** Marks all messages up to this time as read. */
export const setMyMessageRead = async (time: number) =>
  (await OrselAPI.SET_MY_MESSAGE_READ({ time })).data;
