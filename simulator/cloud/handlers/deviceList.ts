import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { appInfo, productGuides } from '../../sample/documents';
import { handleCalls } from '../CallHandlers';

export const deviceList = handleCalls(d1Calls, {
  GET_LOCK_CARD_LIST: ({ account }) => account.cardRows(),
  GET_APP_INFO: () => appInfo,
  GET_APP_PRODUCTS_INFO: () => productGuides,
});
