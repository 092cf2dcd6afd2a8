/*
 * Draws a row of equally wide tabs and marks the selected one with either a filled pill or a line
 * below it. The selection belongs to the parent: a press only reports the index, and the marking
 * moves when a new `selectedIndex` comes in.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Pressable, StyleSheet, View } from 'react-native';
import { BadgeDot } from './BadgeDot';
import { Text } from './Text';

interface TabsProps {
  /**
   * Titles serve as React keys, so they must differ within one bar.
   */
  tabs: readonly { readonly title: string; readonly hasBadge?: boolean }[];
  selectedIndex: number;
  /**
   * Also called when the selected tab is pressed again.
   */
  onSelect: (index: number) => void;
  /** Marks the selected tab with a line instead of a filled background. */
  underlined?: boolean;
}

export function Tabs({ tabs, selectedIndex, onSelect, underlined }: TabsProps) {
  return (
    <View role="tablist" style={[styles.bar, !underlined && styles.barOfPills]}>
      {tabs.map(({ title, hasBadge }, index) => {
        // If `selectedIndex` matches no tab, for example -1, none is marked.
        const isSelected = index === selectedIndex;
        return (
          <Pressable
            key={title}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(index)}
            style={styles.tab}
          >
            <View style={[styles.label, isSelected && !underlined && styles.pill]}>
              <Text
                numberOfLines={1}
                style={[
                  styles.title,
                  isSelected && (underlined ? styles.aboveLine : styles.onPill),
                ]}
              >
                {title}
              </Text>
              {hasBadge && <BadgeDot size={4} color={COLOR.COLOR_FF0000} />}
            </View>
            {isSelected && underlined && <View style={styles.line} />}
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The pill's radius of 17 is half the label height of 34, which makes its ends round. `line` is
 * positioned absolutely, so it takes no space and the title doesn't shift on selection. `title`
 * may shrink, so a long one is cut to a single line and leaves room for the badge.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_EAEAEA,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  barOfPills: { paddingHorizontal: 8, paddingVertical: 2 },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', height: 44 },
  label: {
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 34,
    paddingHorizontal: 3,
  },
  pill: { borderRadius: 17, backgroundColor: COLOR.COLOR_0A7BFE },
  title: { flexShrink: 1, fontSize: 15, lineHeight: 20, color: COLOR.COLOR_706E70 },
  onPill: { color: COLOR.COLOR_WHITE },
  aboveLine: { color: COLOR.COLOR_0A7BFE },
  line: {
    position: 'absolute',
    bottom: 0,
    width: 24,
    height: 3,
    borderRadius: 1.5,
    backgroundColor: COLOR.COLOR_0A7BFE,
  },
});
