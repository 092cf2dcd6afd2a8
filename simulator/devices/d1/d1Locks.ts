import { perWorld } from '../../world/perWorld';
import type { D1Lock } from './D1Lock';

/** D1 locks by serial. */
export const d1Locks = perWorld(() => new Map<string, D1Lock>());
