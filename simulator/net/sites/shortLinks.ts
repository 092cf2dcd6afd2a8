/*
 * Resolves a short link within the request's world and passes the request on through the simulated
 * network, or answers 404 if the link is unknown.
 */
import { site, textResponse } from '../Site';
import { sendNetRequest } from '../sendNetRequest';
import { resolveShortUrl, shortUrlPrefix } from '../shortUrls';

/** Gives at once what lies at the long address. */
export const shortLinks = site([shortUrlPrefix], {
  answer(request) {
    const address = resolveShortUrl(request.world, request.address.href);
    return address
      ? sendNetRequest({ ...request, address: new URL(address) })
      : textResponse(404, 'This link leads nowhere.');
  },
});
