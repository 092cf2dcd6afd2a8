import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';

/** All colors have enough contrast on white and light grey. */
export const textStyles = StyleSheet.create({
  heading: { fontSize: 24, lineHeight: 32, fontWeight: '600', color: COLOR.COLOR_141418 },
  title: { fontSize: 17, lineHeight: 24, fontWeight: '600', color: COLOR.COLOR_141418 },
  body: { fontSize: 16, lineHeight: 24, color: COLOR.COLOR_333333 },
  detail: { fontSize: 14, lineHeight: 20, color: COLOR.COLOR_616161 },
  caption: { fontSize: 12, lineHeight: 16, color: COLOR.COLOR_646464 },
});
