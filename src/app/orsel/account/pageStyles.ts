import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';

/** A screen of grouped rows, with what else one can do at its foot. */
export const pageStyles = StyleSheet.create({
  page: { flex: 1, backgroundColor: COLOR.background },
  foot: { marginTop: 'auto', paddingHorizontal: 24, paddingVertical: 16 },
});
