/*
 * Draws the categories of the catalogue as a column of tabs. The store owns both the list and the
 * selected index: a press calls `changeCategory`, and the observer redraws the column when the
 * index changes.
 */
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import type { SelectDevicePageStore } from './SelectDevicePageStore';

export const CategoryColumn = observer(function CategoryColumn({
  store,
}: {
  store: SelectDevicePageStore;
}) {
  return (
    <ScrollView style={styles.column} role="tablist">
      {store.categoryList.map(({ category, categoryName }, index) => {
        // The selection is a position and not a category, so the store has to keep the index in
        // step with `categoryList` if the list changes.
        const isSelected = index === store.currentCategoryIndex;
        return (
          <Pressable
            key={category}
            role="tab"
            aria-selected={isSelected}
            style={[styles.row, isSelected && styles.selected]}
            onPress={() => store.changeCategory(index)}
          >
            {isSelected && <View style={styles.mark} />}
            <Text style={[textStyles.detail, styles.name, isSelected && styles.selectedName]}>
              {categoryName}
            </Text>
          </Pressable>
        );
      })}
    </ScrollView>
  );
});

/**
 * `mark` is absolute so that selecting a row doesn't shift its text. It has no `top`, so the row's
 * `justifyContent` centres it vertically.
 */
const styles = StyleSheet.create({
  column: { width: '30%', flexGrow: 0, backgroundColor: COLOR.background },
  row: { minHeight: 56, justifyContent: 'center', paddingHorizontal: 4, paddingVertical: 10 },
  selected: { backgroundColor: COLOR.COLOR_WHITE },
  mark: {
    position: 'absolute',
    left: 0,
    width: 3,
    height: 20,
    borderRadius: 1.5,
    backgroundColor: COLOR.COLOR_2550F7,
  },
  name: { textAlign: 'center' },
  selectedName: { color: COLOR.COLOR_2550F7 },
});
