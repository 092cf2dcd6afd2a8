import { themes } from '@orsel/foundation/constants/themes';
import { strings } from '@orsel/i18n/strings';
import { ThemeResult } from './ThemeResult';

// The localized texts are fragments. Joined together, they are correct in Chinese but not in English, so this
// file builds the English sentences.

const { THEME_OPERATE_RECORD_TYPE: operation } = themes;

interface Names {
  readonly userName: string;
  readonly themeName: string;
}
type Phrase = readonly [verb: string, past: string, object: string];

function getPhrase(optType: number, result: number, names: Names): Phrase | undefined {
  // The full-width brackets need no spaces around them.
  const user = `user【${names.userName}】`;
  const theme = `theme【${names.themeName}】`;
  switch (optType) {
    case operation.DISABLE_USER_THEME:
      return ['disable', 'disabled', `the theme of ${user}`];
    case operation.ENABLE_USER_THEME:
      return ['enable', 'enabled', `the theme of ${user}`];
    case operation.SET_USER_THEME:
      return result === ThemeResult.CHANGED
        ? ['change', 'changed', `${theme}for ${user}`]
        : ['set', 'set', `${theme}for ${user}`];
    case operation.REMOVE_THEME_FROM_LOCK:
      return ['remove', 'removed', `${theme}from the device`];
    case operation.DELETE_THEME:
      return ['delete', 'deleted', theme];
    default:
      return undefined;
  }
}

/** Returns undefined for operations that use the localized texts, such as `SEND_USER_THEME`. */
export function englishSentence(optType: number, result: number, names: Names): string | undefined {
  if (optType === operation.CREATE_THEME) {
    // This text already begins with "Successfully".
    return result === ThemeResult.DONE
      ? strings('lockDynamicPage.themeSettingOperationCreateThemeTitle', names)
      : `Failed to create theme【${names.themeName}】`;
  }
  const [verb, past, object] = getPhrase(optType, result, names) ?? [];
  if (!verb) {
    return undefined;
  }
  const phrase = `${capitalize(verb)} ${object}`;
  switch (result) {
    case ThemeResult.DONE:
      return `Successfully ${past} ${object}`;
    case ThemeResult.PENDING:
    case ThemeResult.CHANGED:
      return phrase;
    case ThemeResult.CANCELLED:
      return `Cancelled: ${verb} ${object}`;
    case ThemeResult.TIMED_OUT:
      return `${phrase} timed out`;
    default:
      return `Failed to ${verb} ${object}`;
  }
}

const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
