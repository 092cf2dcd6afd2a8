import { D1_HTTPClient } from '../rest/D1_HTTPClient';
import { configNetCalls } from './configNetCalls';
import { createApi } from './createApi';

/** Calls to the D1 lock whose hotspot the phone has joined. */
export const D1_CONFIG_NET_API = createApi(configNetCalls, (call, fields, headers) =>
  // `GET_NET_CONFIG` or `POST_NET_CONFIG`.
  D1_HTTPClient.HTTPClientInstance()[`${call.method}_NET_CONFIG`](
    call.path,
    fields,
    headers,
    call.timeout,
  ),
);
