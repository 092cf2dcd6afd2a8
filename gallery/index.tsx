// A second way into the app's code, for the people who build it: every dialog and widget, on phones of
// two sizes. Only the development server knows it (see page.js); no build of the app begins here.
import { registerRoot } from '@platform/registerRoot';
import { startPlatform } from '@platform/start';
import { Catalogue } from './Catalogue';
import { choiceOfPage } from './choice';
import { Phone } from './PhonePreview';

if (choiceOfPage()) {
  startPlatform(() => registerRoot('Phone', () => Phone));
} else {
  registerRoot('Catalogue', () => Catalogue);
}
