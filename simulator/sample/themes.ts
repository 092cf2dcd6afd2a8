import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import { themes } from '@orsel/foundation/constants/themes';
import { picture } from './urls';

const { THEME_TYPE: type, THEME_DOWNLOAD_STATE: state } = themes;

const theme = (
  themeId: number,
  themeName: string,
  drawing: string,
  themeType: number,
  fileType: 'jpg' | 'gif' = 'jpg',
): ThemeRow => ({
  themeId,
  themeName,
  themeType,
  // Built-in themes are on the lock (`IS_SETTED`). Common ones aren't (`NOT_SET`) until a user selects them.
  themeDownload: themeType === type.COMMON_THEME ? state.NOT_SET : state.IS_SETTED,
  themeUploadUid: 0,
  themeDeviceSort: themeId,
  themeDefaultSort: themeId,
  themeDesc: JSON.stringify({ ver: 4, url: picture(drawing), fileType }),
});

export const sampleThemes: readonly ThemeRow[] = [
  theme(1, 'Dawn', 'theme-dawn', type.DEFAULT_THEME),
  theme(2, 'Night', 'theme-night', type.INNER_THEME),
  theme(3, 'Hills', 'theme-hills', type.COMMON_THEME),
  theme(4, 'Sea', 'theme-sea', type.COMMON_THEME),
  theme(5, 'Snow', 'theme-snow', type.COMMON_THEME, 'gif'),
];

const drawings = ['theme-dawn', 'theme-night', 'theme-hills', 'theme-sea'];

/**
 * Enough themes for a long, scrollable library. Each picture has its own URL, so the app loads them all.
 */
export const manyThemes: readonly ThemeRow[] = Array.from({ length: 200 }, (_, index) => {
  const { themeDesc, ...row } = theme(
    1000 + index,
    `Picture ${index + 1}`,
    drawings[index % drawings.length] ?? '',
    type.COMMON_THEME,
  );
  const { url, ...desc } = JSON.parse(themeDesc);
  return { ...row, themeDesc: JSON.stringify({ ...desc, url: `${url}?${index}` }) };
});
