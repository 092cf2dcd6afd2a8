/*
 * Shows one pill for each service type and reports the pressed one. The parent owns the choice:
 * pressing a pill only calls `onChoose`, and the highlight moves once the parent passes a new
 * `chosen`. The roles present the pills to screen readers as a group of radio buttons.
 */
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import type { ServiceKind } from '../../logic/serviceKinds';

interface KindTabsProps {
  kinds: readonly ServiceKind[];
  /**
   * If undefined, no pill is highlighted.
   */
  chosen: ServiceKind | undefined;
  onChoose: (kind: ServiceKind) => void;
}

/** Tabs for the types of services that a device can have. */
export function KindTabs({ kinds, chosen, onChoose }: KindTabsProps) {
  return (
    <View role="radiogroup" style={styles.bar}>
      {kinds.map((kind) => {
        // Compares codes rather than objects, so an equal kind from another list would match as
        // well.
        const isChosen = kind.code === chosen?.code;
        return (
          <Touchable
            key={kind.code}
            role="radio"
            checked={isChosen}
            onPress={() => onChoose(kind)}
            style={[styles.pill, isChosen && styles.chosen]}
          >
            <Text style={[textStyles.detail, styles.title, isChosen && styles.chosenTitle]}>
              {kind.typeTitle}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

/**
 * The `chosen` styles come later in the style arrays, so their colors replace those of `pill` and
 * `title`.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', gap: 12 },
  pill: { flex: 1, borderRadius: 22, backgroundColor: COLOR.COLOR_WHITE },
  chosen: { backgroundColor: COLOR.COLOR_0A7BFE },
  title: { color: COLOR.COLOR_706E70 },
  chosenTitle: { color: COLOR.COLOR_WHITE },
});
