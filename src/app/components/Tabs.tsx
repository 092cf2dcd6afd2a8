import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Pressable, StyleSheet, View } from 'react-native';
import { Text } from './Text';

interface TabsProps {
  tabs: readonly { readonly title: string; readonly isMarked?: boolean }[];
  /** The place of the chosen one. */
  chosen: number;
  onChoose: (index: number) => void;
  /** A line marks the chosen one, in place of a ground of its own. */
  underlined?: boolean;
}

/** The names of a screen's lists, side by side. */
export function Tabs({ tabs, chosen, onChoose, underlined }: TabsProps) {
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
            style={[styles.tab, isChosen && !underlined && styles.chosen]}
          >
            <Text
              numberOfLines={1}
              style={[styles.title, isChosen && (underlined ? styles.aboveLine : styles.onChosen)]}
            >
              {title}
            </Text>
            {isMarked && <View style={styles.mark} />}
            {isChosen && underlined && <View style={styles.line} />}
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
  aboveLine: { color: COLOR.COLOR_0A7BFE },
  line: {
    position: 'absolute',
    bottom: 0,
    width: 24,
    height: 3,
    borderRadius: 1.5,
    backgroundColor: COLOR.COLOR_0A7BFE,
  },
  mark: { width: 4, height: 4, borderRadius: 2, backgroundColor: COLOR.COLOR_FF0000 },
});
