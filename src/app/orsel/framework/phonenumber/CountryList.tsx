import { PageBottomInset } from '@components/PageBottomInset';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { memo, useCallback, useContext, useMemo, useRef } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Country } from './Country';
import type { CountrySection } from './countrySections';
import { LetterIndex } from './LetterIndex';

const ROW_HEIGHT = 80;
const LETTER_HEIGHT = 60;

interface CountryListProps {
  sections: readonly CountrySection[];
  /** Letters of the index, one for each section. */
  letters: readonly string[];
  onSelect: (country: Country) => void;
}

/** All countries, grouped under sticky letters, with an alphabetical index. */
export function CountryList({ sections, letters, onSelect }: CountryListProps) {
  const list = useRef<FlatList<ListItem>>(null);
  const paddingBottom = useContext(PageBottomInset);
  const fontSize = Math.round((useWindowDimensions().width * 32) / 750);
  const { items, itemLayouts, letterIndices } = useMemo(() => layOut(sections), [sections]);

  const renderItem = useCallback(
    ({ item }: { item: ListItem }) =>
      typeof item === 'string' ? (
        <LetterHeading letter={item} />
      ) : (
        <CountryItem country={item} fontSize={fontSize} onSelect={onSelect} />
      ),
    [fontSize, onSelect],
  );

  return (
    <View style={styles.whole}>
      <FlatList
        ref={list}
        data={items}
        renderItem={renderItem}
        keyExtractor={keyOf}
        getItemLayout={(_, index) => itemLayouts[index] ?? { index, length: 0, offset: 0 }}
        stickyHeaderIndices={letterIndices}
        initialNumToRender={12}
        maxToRenderPerBatch={12}
        windowSize={7}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ paddingBottom }}
      />
      <LetterIndex
        letters={letters}
        onSelect={(position) =>
          list.current?.scrollToIndex({ index: letterIndices[position] ?? 0, animated: false })
        }
      />
    </View>
  );
}

/** A letter heading or a country. */
type ListItem = string | Country;

const keyOf = (item: ListItem) => (typeof item === 'string' ? item : item.shortName + item.tel);

/** Computes all offsets in advance, so that the list can jump to a letter without measuring rows. */
function layOut(sections: readonly CountrySection[]) {
  const items = sections.flatMap(({ title, data }): ListItem[] => [title, ...data]);
  let offset = 0;
  const itemLayouts = items.map((item, index) => {
    const length = typeof item === 'string' ? LETTER_HEIGHT : ROW_HEIGHT;
    offset += length;
    return { index, length, offset: offset - length };
  });
  const letterLayouts = itemLayouts.filter(({ length }) => length === LETTER_HEIGHT);
  return { items, itemLayouts, letterIndices: letterLayouts.map(({ index }) => index) };
}

function LetterHeading({ letter }: { letter: string }) {
  return (
    <View style={styles.letter}>
      <Text role="heading" style={textStyles.title}>
        {letter}
      </Text>
    </View>
  );
}

interface CountryItemProps {
  country: Country;
  fontSize: number;
  onSelect: (country: Country) => void;
}

const CountryItem = memo(function CountryItem({ country, fontSize, onSelect }: CountryItemProps) {
  return (
    <Touchable style={styles.row} onPress={() => onSelect(country)}>
      <Text numberOfLines={2} style={[textStyles.body, { fontSize }]}>
        {country.name} <Text style={styles.code}>(+{country.tel})</Text>
      </Text>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  whole: { flex: 1 },
  letter: {
    height: LETTER_HEIGHT,
    justifyContent: 'center',
    paddingHorizontal: 20,
    backgroundColor: COLOR.background,
  },
  row: {
    height: ROW_HEIGHT,
    alignItems: 'flex-start',
    marginLeft: 20,
    paddingRight: 52,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_E7E7E7,
  },
  code: { color: COLOR.COLOR_616161 },
});
