/*
 * Lays out a library of themes in three columns, with an optional first tile for adding one. Tile
 * width and gaps are derived from the window's width, so the grid follows a rotation or resize.
 * The parent owns the themes, the choice and the callbacks; `getThemeMark` turns the choice into
 * the marks of each tile.
 */
import { PageBottomInset } from '@components/PageBottomInset';
import { PullToRefresh } from '@components/PullToRefresh';
import { StateView } from '@orsel/framework/widgets/StateView';
import type { Theme } from '@orsel/generallock/themes';
import { useContext } from 'react';
import { FlatList, StyleSheet, useWindowDimensions } from 'react-native';
import type { LockAndUser } from '../LockAndUser';
import { getThemeMark, type ThemeChoice } from '../themeRules';
import { AddTile, ThemeTile } from './ThemeTile';

const COLUMNS = 3;
/** Relative to the width of the screen. */
const TILE_WIDTH_RATIO = 0.28;
/**
 * Three tiles leave 1 - 0.84 = 0.16 of the width for four gaps, two between the tiles and one at
 * each edge, so 0.04 each. On a screen 400 wide, that is 3 × 112 + 4 × 16 = 400.
 */
const GAP_RATIO = (1 - COLUMNS * TILE_WIDTH_RATIO) / (COLUMNS + 1);

/**
 * The list counts rows, not tiles, when it has several columns, so this is 15 tiles.
 */
const INITIAL_ROWS = 5;

interface ThemeGridProps extends Pick<LockAndUser, 'lockInfo'> {
  themes: readonly Theme[];
  choice: ThemeChoice;
  /** True if creating a theme is free at present. */
  isFree: boolean;
  onOpen: (theme: Theme) => void;
  /**
   * Without it, there is no tile for adding, and an empty library shows the empty state instead.
   */
  onAdd?: () => void;
  refresh: () => Promise<unknown>;
}

export function ThemeGrid(props: ThemeGridProps) {
  const { lockInfo, themes, choice, isFree, onOpen, onAdd, refresh } = props;
  const screen = useWindowDimensions();
  // Rounded down, so that three tiles and their gaps never exceed the width.
  const width = Math.floor(screen.width * TILE_WIDTH_RATIO);
  const gap = screen.width * GAP_RATIO;
  const paddingBottom = gap + useContext(PageBottomInset);
  return (
    <FlatList
      data={onAdd ? [undefined, ...themes] : themes}
      numColumns={COLUMNS}
      keyExtractor={(theme) => String(theme?.themeId ?? 'add')}
      renderItem={({ item: theme }) =>
        theme ? (
          <ThemeTile
            lockInfo={lockInfo}
            width={width}
            theme={theme}
            {...getThemeMark(theme, choice)}
            onOpen={onOpen}
          />
        ) : (
          <AddTile width={width} isFree={isFree} onPress={() => onAdd?.()} />
        )
      }
      // Renders few rows at a time, so that scrolling stays smooth.
      initialNumToRender={INITIAL_ROWS}
      maxToRenderPerBatch={2}
      windowSize={7}
      refreshControl={<PullToRefresh onRefresh={refresh} />}
      columnWrapperStyle={{ gap }}
      contentContainerStyle={[styles.content, { gap, padding: gap, paddingBottom }]}
      ListEmptyComponent={<StateView state="empty" icon="imageOutline" />}
    />
  );
}

const styles = StyleSheet.create({ content: { flexGrow: 1 } });
