// Imports the package's main file, because the single elements that svg.ts imports don't work in browsers.
export { LinearGradient, Path, Rect, Stop, Svg } from 'react-native-svg';
