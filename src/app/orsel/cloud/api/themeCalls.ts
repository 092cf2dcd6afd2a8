import type { UploadToken } from '@platform/objectStorage.types';
import { createCallBuilders, flag, id, json, type Maybe, number, shape, text } from './call';
import { GeneralLockApiPath as path } from './GeneralLockApiPath';
import type { ThemeLibrary, ThemeRow } from './responses/generalLock';

// Envelope A: responses have the format {resultCode, msg, data}.
const { get, post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });

const device = { deviceId: text };
const theme = { ...device, themeId: number };
const userTheme = { ...device, uid: id, themeId: number };

/** The back end refuses a retry if the first attempt has taken effect, and the app would report an error. */
const noRetry = { noRetry: true } as const;

/**
 * Themes of General locks. REVOCATION: cancels a change that the lock hasn't applied yet. `optType`: one of
 * `CONSTANT.THEME_REVOCATION_OPERATE_TYPE`.
 */
export const themeCalls = {
  GENERAL_LOCK_GET_CUSTOM_THEME_INFO: get(
    path.API_POST_GENERAL_LOCK_GET_CUSTOM_THEME_INFO,
    device,
    { response: shape<ThemeLibrary>() },
  ),
  /** Turns a user's theme on or off. */
  GENERAL_LOCK_CHANGE_CUSTOM_THEME_STATUS: post(
    path.API_POST_GENERAL_LOCK_CHANGE_CUSTOM_THEME_STATUS,
    { ...device, uid: id, status: flag },
  ),
  GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS: post(
    path.API_POST_GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS,
    { ...device, uid: id, optType: number },
    noRetry,
  ),
  /** Sets the theme of one user. */
  GENERAL_LOCK_SET_THEME_TO_LOCK: post(path.API_POST_GENERAL_LOCK_SET_THEME_TO_LOCK, userTheme),
  /** Replaces the theme that was set for a user, if the lock hasn't applied it yet. */
  GENERAL_LOCK_CHANGE_SET_THEME_TO_LOCK: post(
    path.API_POST_GENERAL_LOCK_CHANGE_SET_THEME_TO_LOCK,
    { ...userTheme, optType: number },
    noRetry,
  ),
  /** Adds a theme to the lock (`type` 0). */
  GENERAL_LOCK_SEND_THEME_TO_LOCK: post(path.API_POST_GENERAL_LOCK_SEND_THEME_TO_LOCK, {
    ...theme,
    type: number,
  }),
  /** Removes a theme from the lock (`type` 1), but not from the library. */
  GENERAL_LOCK_REMOVE_THEME_FROM_LOCK: post(
    path.API_POST_GENERAL_LOCK_REMOVE_THEME_FROM_LOCK,
    { ...theme, type: number },
    noRetry,
  ),
  GENERAL_LOCK_REVOCATION_REMOVE_THEME_FROM_LOCK: post(
    path.API_POST_GENERAL_LOCK_REVOCATION_REMOVE_THEME_FROM_LOCK,
    { ...theme, optType: number },
    noRetry,
  ),
  /** Resolves to one token for each file, identified by `filename`. */
  GENERAL_LOCK_GET_UPLOAD_THEME_OSS_TOKEN: post(
    path.API_POST_GENERAL_LOCK_GET_UPLOAD_THEME_OSS_TOKEN,
    { ...device, themeName: text, filenames: json<string[]>() },
    { response: shape<(UploadToken & { filename: string })[]>() },
  ),
  // Not retried, because a retry would create a second theme.
  GENERAL_LOCK_CREATE_THEME: post(
    path.API_POST_GENERAL_LOCK_CREATE_THEME,
    { ...device, themeName: text, themeDesc: text },
    { response: shape<Maybe<ThemeRow>>(), noRetry: true },
  ),
  GENERAL_LOCK_DELETE_THEME: post(path.API_POST_GENERAL_LOCK_DELETE_THEME, theme, noRetry),
  GENERAL_LOCK_REVOCATION_DELETE_THEME: post(
    path.API_POST_GENERAL_LOCK_REVOCATION_DELETE_THEME,
    theme,
    noRetry,
  ),
};
