import { D1_HTTPClient } from '../rest/D1_HTTPClient';
import { createApi } from './createApi';
import { d1Calls } from './d1Calls';
import { replay, type StoredRequest } from './replay';

/** User keys, the device list, the device catalogue and D1 locks. */
export const D1_API = {
  ...createApi(d1Calls),

  /** Downloads a JSON document of the device catalogue. */
  DOWNLOAD_PROFILE: (url: string) => D1_HTTPClient.HTTPClientInstance().DOWNLOAD_TEXT_FILE(url),

  /** Sends a request that was stored while the phone was offline. */
  SUBMIT_API_CACHE_REQ: (request: StoredRequest) =>
    replay(D1_HTTPClient.HTTPClientInstance(), request),
};
