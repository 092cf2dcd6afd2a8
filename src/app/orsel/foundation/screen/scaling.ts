import { Dimensions } from 'react-native';

/** Width of all screen designs, in design pixels. */
const DESIGN_WIDTH = 375;
const MAX_SCALED_WIDTH = 500;

/** Window size in dp. */
export const WIDTH = () => Dimensions.get('window').width;
export const HEIGHT = () => Dimensions.get('window').height;

/** Converts design pixels to dp. */
export const PX2DP_W = (size: number) => (size * WIDTH()) / DESIGN_WIDTH;

/**
 * Converts a height from design pixels to dp. Also depends on the width of the window, but heights don't
 * shrink on narrow phones, and stop growing on tablets.
 */
export const PX2DP_H = (size: number) =>
  (size * Math.min(Math.max(WIDTH(), DESIGN_WIDTH), MAX_SCALED_WIDTH)) / DESIGN_WIDTH;

/** Font sizes are not scaled. */
export const FONT = (size: number) => size;
