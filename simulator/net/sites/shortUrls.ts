import { site, textResponse } from '../Site';
import { sendNetRequest } from '../sendNetRequest';
import { resolveShortUrl, shortUrlPrefix } from '../shortUrls';

/** Returns the content of the long URL without a redirect. */
export const shortUrls = site([shortUrlPrefix], {
  answer(request) {
    const url = resolveShortUrl(request.world, request.url.href);
    return url
      ? sendNetRequest({ ...request, url: new URL(url) })
      : textResponse(404, 'This link leads nowhere.');
  },
});
