// A second way into the app's code, for the people who build it: every dialog and widget, on phones of
// two sizes. Only the development server knows it (see page.js); no build of the app begins here.
import { registerRoot } from '@platform/registerRoot';
import { startPlatform } from '@platform/start';
import { Catalogue } from './Catalogue';
import { choiceFromUrl } from './choice';
import { PhonePreview } from './PhonePreview';

if (choiceFromUrl()) {
  startPlatform(() => registerRoot('Phone', () => PhonePreview));
} else {
  registerRoot('Catalogue', () => Catalogue);
}
