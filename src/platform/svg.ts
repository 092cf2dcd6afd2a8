type Library = typeof import('react-native-svg');

// Imports each element separately. The package's main file would load all elements at the start.
export const Svg: Library['Svg'] = require('react-native-svg/src/elements/Svg').default;
export const Path: Library['Path'] = require('react-native-svg/src/elements/Path').default;
export const Rect: Library['Rect'] = require('react-native-svg/src/elements/Rect').default;
export const Stop: Library['Stop'] = require('react-native-svg/src/elements/Stop').default;
export const LinearGradient: Library['LinearGradient'] =
  require('react-native-svg/src/elements/LinearGradient').default;
