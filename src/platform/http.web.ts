import type { Http } from './http.types';
import { ask } from './httpAsk';
import { formRequest } from './httpForm';
import { toWorld } from './simulated/network';

// The simulator drops the connection where a phone would find no host.

export const httpRequest: Http['httpRequest'] = async ({ url, ...request }) =>
  ask(toWorld(url), request);

export const httpUpload: Http['httpUpload'] = async (upload) =>
  ask(toWorld(upload.url), await formRequest(upload));
