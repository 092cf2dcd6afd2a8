import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Pressable, StyleSheet, View } from 'react-native';

interface RecordTabsProps {
  tabs: readonly { readonly title: string; readonly isMarked?: boolean }[];
  /** The place of the chosen one. */
  chosen: number;
  onChoose: (index: number) => void;
}

/** The names of a screen's lists, side by side. */
export function RecordTabs({ tabs, chosen, onChoose }: RecordTabsProps) {
  return (
    <View role="tablist" style={styles.bar}>
      {tabs.map(({ title, isMarked }, index) => {
        const isChosen = index === chosen;
        return (
          <Pressable
            key={title}
            role="tab"
            aria-selected={isChosen}
            onPress={() => onChoose(index)}
            style={[styles.tab, isChosen && styles.chosen]}
          >
            <Text numberOfLines={1} style={[styles.title, isChosen && styles.onChosen]}>
              {title}
            </Text>
            {isMarked && <View style={styles.mark} />}
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_EAEAEA,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  tab: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 44,
    paddingHorizontal: 4,
  },
  chosen: { backgroundColor: COLOR.COLOR_0A7BFE },
  title: { flexShrink: 1, fontSize: 15, lineHeight: 20, color: COLOR.COLOR_706E70 },
  onChosen: { color: COLOR.COLOR_WHITE },
  mark: { width: 4, height: 4, borderRadius: 2, backgroundColor: COLOR.COLOR_FF0000 },
});
