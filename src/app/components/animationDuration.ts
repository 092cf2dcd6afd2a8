import { isMotionReduced } from '@platform/reducedMotion';

/** How long an animation takes, in milliseconds: no time where the user wants less motion. */
export const animationDuration = (usual: number) => (isMotionReduced() ? 0 : usual);
