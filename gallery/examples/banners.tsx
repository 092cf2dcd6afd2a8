import { strings } from '@orsel/i18n/strings';
import type { Examples } from '../Example';

export const banners: Examples = {
  Message: (screen) => screen.showTopMessagePop({ message: 'Your cloud storage ends on Sunday.' }),
  'Three messages': (screen) => {
    screen.showTopMessagePop({ message: 'The first.' });
    screen.showTopMessagePop({ message: 'The second is longer than the others. '.repeat(4) });
    screen.showTopMessagePop({ message: 'The third.' });
  },
  Notice: (screen) =>
    screen.showTopNoticePop({
      headerTitle: strings('common.pushMessagePopDefaultHeaderTitle'),
      content: 'Front door: somebody has pressed the bell. A tap shows who it is.',
      onClick: () => screen.showHUDMessage('onClick'),
    }),
};
