import type { Specimens } from './Specimen';
import { banners } from './specimens/banners';
import { dialogs } from './specimens/dialogs';
import { forms } from './specimens/forms';
import { keypads } from './specimens/keypads';
import { lists } from './specimens/lists';
import { management } from './specimens/management';
import { pages } from './specimens/pages';
import { pictures } from './specimens/pictures';
import { rows } from './specimens/rows';
import { unlocking } from './specimens/unlocking';
import { widgets } from './specimens/widgets';

/** In the order of the list. */
export const allSpecimens: Readonly<Record<string, Specimens>> = {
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
