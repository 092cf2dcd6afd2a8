import { Dimensions } from 'react-native';

/** All screens are designed 375 units wide. */
const DESIGN_WIDTH = 375;
const MAX_SCALED_WIDTH = 500;

/** The window in layout units. */
export const WIDTH = () => Dimensions.get('window').width;
export const HEIGHT = () => Dimensions.get('window').height;

/** Design pixels in layout units. */
export const PX2DP_W = (size: number) => (size * WIDTH()) / DESIGN_WIDTH;

/** For heights. These follow the width too, but never shrink, and stop growing on tablets. */
export const PX2DP_H = (size: number) =>
  (size * Math.min(Math.max(WIDTH(), DESIGN_WIDTH), MAX_SCALED_WIDTH)) / DESIGN_WIDTH;

/** Fonts are not scaled. */
export const FONT = (size: number) => size;
