import { fetchOrders } from '../../cloud/locks/orders';
import { ifGeneral } from '../../devices/general/generalLocks';
import { locksAround } from '../../devices/lock/LocksAround';
import { action } from '../Action';

export const callCloud = action({
  name: 'lockCallsCloud',
  title: 'Locks call the cloud',
  group: 'Lock',
  run(world) {
    const orders = locksAround(world).all.reduce(
      (sum, lock) => sum + (ifGeneral(lock)?.synchronise() ?? fetchOrders(lock)),
      0,
    );
    world.events.add({ kind: 'world', title: `The locks have carried out ${orders} orders` });
  },
});
