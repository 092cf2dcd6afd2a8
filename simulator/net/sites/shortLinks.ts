import { site, textAnswer } from '../Site';
import { reach } from '../sendNetRequest';
import { shortBeginning, whereTo } from '../shortUrls';

/** Gives at once what lies at the long address. */
export const shortLinks = site([shortBeginning], {
  answer(request) {
    const address = whereTo(request.world, request.address.href);
    return address
      ? reach({ ...request, address: new URL(address) })
      : textAnswer(404, 'This link leads nowhere.');
  },
});
