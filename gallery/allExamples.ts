import type { Examples } from './Example';
import { banners } from './examples/banners';
import { dialogs } from './examples/dialogs';
import { forms } from './examples/forms';
import { keypads } from './examples/keypads';
import { lists } from './examples/lists';
import { management } from './examples/management';
import { pages } from './examples/pages';
import { pictures } from './examples/pictures';
import { rows } from './examples/rows';
import { unlocking } from './examples/unlocking';
import { widgets } from './examples/widgets';

export const allExamples: Readonly<Record<string, Examples>> = {
  Dialogs: dialogs,
  Keypads: keypads,
  Banners: banners,
  'Unlocking over Bluetooth': unlocking,
  'Management mode': management,
  Pages: pages,
  Widgets: widgets,
  Rows: rows,
  Lists: lists,
  Forms: forms,
  Pictures: pictures,
};
