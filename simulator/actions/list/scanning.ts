import { scanner } from '../../phone/Scanner';
import { action } from '../Action';

export const scanActions = [
  action({
    name: 'holdCode',
    title: 'Hold a code to the camera',
    group: 'Phone',
    fields: { code: { label: 'What it says', value: '' } },
    run: (world, { code }) => scanner(world).hold(code),
  }),

  action({
    name: 'leaveScanner',
    title: 'Leave the scanner',
    group: 'Phone',
    run: (world) => scanner(world).leave(),
  }),
];
