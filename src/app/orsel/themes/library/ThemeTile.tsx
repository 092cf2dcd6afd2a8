/*
 * Draws the tiles of the theme grid. `Tile` holds the common layout: a framed picture, a line for
 * the name with an optional progress icon, and a note. `ThemeTile` fills it with a theme and its
 * marks, and `AddTile` with an icon and a fixed title. Neither keeps state; a press goes straight
 * to the callback from the parent.
 */
import { Icon } from '@components/Icon';
import { RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { Theme } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { LockAndUser } from '../LockAndUser';
import { ThemePicture } from '../ThemePicture';

interface TileProps {
  width: number;
  /** Empty for a theme created from a photo. */
  name: string;
  /**
   * Shown under the name and also read out as part of the label.
   */
  note?: string;
  isPending?: boolean;
  onPress: () => void;
  children: ReactNode;
}

/**
 * The label joins the name and the note with a comma and drops a missing note. A theme without a
 * name is announced by a general title, while the visible line stays blank, so the touch target is
 * never without a label. The note's `Text` is rendered even without a note.
 */
function Tile({ width, name, note, isPending, onPress, children }: TileProps) {
  return (
    <Touchable
      label={[name || strings('customThemeInfoPage.themeTitle'), note].filter(Boolean).join(', ')}
      onPress={onPress}
      style={[styles.tile, { width }]}
    >
      <View style={styles.frame}>{children}</View>
      <View style={styles.title}>
        <Text numberOfLines={1} style={[textStyles.detail, styles.name]}>
          {name}
        </Text>
        {isPending && (
          <Icon
            name="progressClock"
            size={20}
            color={COLOR.COLOR_2550F7}
            label={strings('customThemeInfoPage.themeSetting')}
          />
        )}
      </View>
      <Text numberOfLines={1} style={[textStyles.caption, styles.note]}>
        {note}
      </Text>
    </Touchable>
  );
}

/**
 * `isCurrent` and `isSetting` come from `getThemeMark` and are shown independently: the first as
 * the note, the second as the progress icon.
 */
interface ThemeTileProps extends Pick<LockAndUser, 'lockInfo'> {
  width: number;
  theme: Theme;
  isCurrent: boolean;
  /** True for the user's chosen theme until the lock uses it. */
  isSetting: boolean;
  onOpen: (theme: Theme) => void;
}

/**
 * `memo` compares the props by identity, so a tile is skipped on a new render of the grid only if
 * `onOpen`, `lockInfo` and `theme` are the same objects as before. An inline `onOpen` in the
 * parent would render every visible tile again. The picture's key is its URL, so a theme with a
 * new URL gets a fresh `ThemePicture` rather than one with state from the old image.
 */
export const ThemeTile = memo(function ThemeTile(props: ThemeTileProps) {
  const { lockInfo, width, theme, isCurrent, isSetting, onOpen } = props;
  return (
    <Tile
      width={width}
      name={theme.themeName}
      note={isCurrent ? strings('customThemeStoragePage.currentChoose') : undefined}
      isPending={isSetting}
      onPress={() => onOpen(theme)}
    >
      <ThemePicture
        key={theme.themeDesc.url}
        lockInfo={lockInfo}
        theme={theme}
        fit="cover"
        style={styles.picture}
      />
    </Tile>
  );
});

interface AddTileProps {
  width: number;
  /**
   * Only adds a note to the tile; the press does the same either way.
   */
  isFree: boolean;
  onPress: () => void;
}

/** Lets the user create a theme from a photo. */
export const AddTile = ({ width, isFree, onPress }: AddTileProps) => (
  <Tile
    width={width}
    name={strings('customThemeStoragePage.addTitle')}
    note={isFree ? strings('customThemeStoragePage.limitTimeFree') : undefined}
    onPress={onPress}
  >
    <Icon name="imagePlusOutline" size={40} color={COLOR.COLOR_2550F7} />
  </Tile>
);

/**
 * The tile sets only the width, and the frame gets its height from the ratio: 112 wide gives 168
 * high. The picture fills the frame absolutely, so an image of other proportions can't change the
 * size of the tile.
 */
const styles = StyleSheet.create({
  tile: { alignItems: 'stretch', justifyContent: 'flex-start' },
  frame: {
    // The proportions of a lock's screen.
    aspectRatio: 320 / 480,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: RADIUS,
    backgroundColor: COLOR.COLOR_E7E9F1,
  },
  picture: StyleSheet.absoluteFill,
  title: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    // Reserves the line even if there is no name.
    minHeight: 20,
    marginTop: 6,
  },
  name: { flexShrink: 1 },
  note: { textAlign: 'center', color: COLOR.COLOR_2550F7 },
});
