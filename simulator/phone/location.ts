import { perWorld } from '../world/perWorld';

/** The phone's location services. Before Android 12, Bluetooth scans need them. */
export const location = perWorld(() => ({ on: true }));
