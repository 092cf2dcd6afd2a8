// The element files that svg.ts imports only work on phones. The main file also has versions for browsers.
export { LinearGradient, Path, Rect, Stop, Svg } from 'react-native-svg';
