type Library = typeof import('react-native-svg');

// One by one: by its own name the library would load all that it can draw, before the first card.
export const Svg: Library['Svg'] = require('react-native-svg/src/elements/Svg').default;
export const Path: Library['Path'] = require('react-native-svg/src/elements/Path').default;
export const Rect: Library['Rect'] = require('react-native-svg/src/elements/Rect').default;
export const Stop: Library['Stop'] = require('react-native-svg/src/elements/Stop').default;
export const LinearGradient: Library['LinearGradient'] =
  require('react-native-svg/src/elements/LinearGradient').default;
