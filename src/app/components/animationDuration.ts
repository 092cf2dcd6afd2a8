import { isMotionReduced } from '@platform/reducedMotion';

/** Returns the duration in milliseconds, or 0 if the user has enabled "reduce motion". */
export const animationDuration = (duration: number) => (isMotionReduced() ? 0 : duration);
