/*
 * Maps each action on a theme to the style and title of its button. Titles are keys, which the
 * page translates when it renders. The `Record` type requires an entry for every `ThemeAction`, so
 * the lookup can't miss.
 */
import type { StringKey } from '@orsel/i18n/strings';
import type { ThemeAction } from '../themeRules';

interface ButtonAppearance {
  readonly kind: 'filled' | 'quiet' | 'danger';
  readonly title: StringKey;
}

export const buttonAppearances: Readonly<Record<ThemeAction, ButtonAppearance>> = {
  set: { kind: 'filled', title: 'customThemeSelectThemePage.setThemeForUserTitle' },
  delete: { kind: 'danger', title: 'customThemeSelectThemePage.deleteThemeTitle' },
  cancelDelete: { kind: 'quiet', title: 'customThemeSelectThemePage.revocationDeleteThemeTitle' },
  remove: { kind: 'danger', title: 'customThemeSelectThemePage.removeThemeFromDeviceTitle' },
  cancelRemove: { kind: 'quiet', title: 'customThemeSelectThemePage.revocationRemoveThemeTitle' },
};
