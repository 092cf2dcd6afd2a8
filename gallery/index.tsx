// Shows every popup and widget on phones of two sizes. Only the development server serves this page
// (page.js).
import { registerRoot } from '@platform/registerRoot';
import { startPlatform } from '@platform/start';
import { Catalogue } from './Catalogue';
import { choiceFromUrl } from './choice';
import { PhonePreview } from './PhonePreview';

// The catalogue loads this page again in iframes, with the selected example in the URL.
if (choiceFromUrl()) {
  startPlatform(() => registerRoot('Phone', () => PhonePreview));
} else {
  registerRoot('Catalogue', () => Catalogue);
}
