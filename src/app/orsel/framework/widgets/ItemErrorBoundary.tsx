import { ErrorBoundary } from '@components/ErrorBoundary';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

/** Wraps a card or row, so that a damaged record breaks only this item. `name` appears in the log. */
export function ItemErrorBoundary({ name, children }: { name: string; children: ReactNode }) {
  return (
    <ErrorBoundary
      name={name}
      fallback={(retry) => (
        <Touchable onPress={retry} style={styles.part}>
          <Icon name="alertCircleOutline" size={20} color={COLOR.COLOR_747474} />
          <Text style={[textStyles.caption, styles.text]}>{strings('common.dataErrorTitle')}</Text>
        </Touchable>
      )}
    >
      {children}
    </ErrorBoundary>
  );
}

const styles = StyleSheet.create({
  part: { flexGrow: 1, gap: 4, padding: 12 },
  text: { textAlign: 'center' },
});
