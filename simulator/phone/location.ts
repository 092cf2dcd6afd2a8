import { perWorld } from '../world/perWorld';

/** The phone's location services. On Android nothing is found over Bluetooth without them. */
export const location = perWorld(() => ({ on: true }));
