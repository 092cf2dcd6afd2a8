import { perWorld } from '../../world/perWorld';
import type { Sanitizer } from './Sanitizer';

/** By their serials. */
export const sanitizersAround = perWorld(() => new Map<string, Sanitizer>());
