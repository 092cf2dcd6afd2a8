import { accounts } from '../cloud/accounts/Accounts';
import type { Sanitizer } from '../devices/sanitizer/Sanitizer';

/** For example "Bedroom air (R-M3)". */
export function sanitizerLabel({ world, serial, row }: Sanitizer): string {
  const [owner] = accounts(world).findByDevice(serial);
  const card = owner?.cardRows().find(({ sn }) => sn === serial);
  return `${card?.nickname ?? 'New sanitizer'} (${row.deviceModel})`;
}
