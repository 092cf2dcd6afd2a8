import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { withMd5Value } from '@orsel/lockfamilies/withMd5Value';

/** Pages count from 1. */
export async function getMyMessageList(page: number, pageSize: number) {
  const { data } = await OrselAPI.GET_MY_MESSAGE_LIST({ page, pageSize });
  return withMd5Value(data);
}

/** All up to this moment. */
export const setMyMessageRead = async (time: number) =>
  (await OrselAPI.SET_MY_MESSAGE_READ({ time })).data;
