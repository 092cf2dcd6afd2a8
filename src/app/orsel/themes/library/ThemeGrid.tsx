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
/** Of the screen's width. */
const TILE_WIDTH_RATIO = 0.28;
const GAP_RATIO = (1 - COLUMNS * TILE_WIDTH_RATIO) / (COLUMNS + 1);

const ROWS_IN_SIGHT = 5;

interface ThemeGridProps extends Pick<LockAndUser, 'lockInfo'> {
  themes: readonly Theme[];
  /** What the user has of them. */
  choice: ThemeChoice;
  /** Making a theme costs nothing at present. */
  isFree: boolean;
  onOpen: (theme: Theme) => void;
  /** Left out where the user's own pictures have no place. */
  onAdd?: () => void;
  refresh: () => Promise<unknown>;
}

/** Only the tiles in sight are drawn. */
export function ThemeGrid(props: ThemeGridProps) {
  const { lockInfo, themes, choice, isFree, onOpen, onAdd, refresh } = props;
  const screen = useWindowDimensions();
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
      // Few at a time, so that a hand that scrolls never waits for those out of sight.
      initialNumToRender={ROWS_IN_SIGHT}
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
