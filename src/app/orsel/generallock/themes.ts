import type { Maybe } from '@orsel/cloud/api/call';
import type { EnvelopeA } from '@orsel/cloud/api/envelopes';
import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { ThemeLibrary, ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserDetail } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { themes } from '@orsel/foundation/constants/themes';
import { Log_W } from '@orsel/foundation/log/Log';
import {
  omitNulls,
  parseJsonObject,
  stringOrUndefined,
} from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { getUserDetail, type ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { requireKeepAlive } from './shared/keepAlive';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE: type } = themes;
const { CHANGE_USER_THEME, REVOCATION_REMOVE_THEME_FROM_LOCK } =
  themes.THEME_REVOCATION_OPERATE_TYPE;

type Card = CardDeviceInfoModel;
type User = Pick<ListedUser, 'id' | 'userName'>;

export interface ThemeDesc {
  /** 2 and 3: encrypted with the lock's file key. Undefined and 4: not encrypted. */
  readonly ver?: number;
  readonly url?: string;
  /** MD5 of the file in the cloud. */
  readonly checksum?: string;
  readonly fileType?: string;
}

export interface Theme extends Readonly<Omit<ThemeRow, 'themeDesc'>> {
  readonly themeDesc: ThemeDesc;
}

export interface ThemeInfo {
  /** In display order. */
  readonly themelist: readonly Theme[];
  readonly themeCount: Readonly<ThemeLibrary['themeCount']>;
}

export interface ThemesOfUser {
  readonly themeInfo: ThemeInfo;
  /** Missing if the lock has deleted the user. */
  readonly userDetail: Maybe<LockUserDetail>;
}

/** States of themes that are on the lock. In the last two, the theme is waiting to be removed. */
const onLock: readonly number[] = [
  state.IS_SETTED,
  state.REMOVE_FROM_LOCK,
  state.DELETE_SETTED_THEME,
];
const personal: readonly number[] = [
  type.PERSONAL_THEME_FROM_QUILLMARSH,
  type.PERSONAL_THEME_FROM_PARTNER,
];

/** Themes on the lock come first, then themes for all users, then those that users have created. */
const getSortKey = ({ themeDownload, themeType, themeDeviceSort, themeDefaultSort }: Theme) => {
  if (onLock.includes(themeDownload)) {
    return [0, themeDeviceSort] as const;
  }
  return [personal.includes(themeType) ? 2 : 1, themeDefaultSort] as const;
};

function sortThemes(list: readonly Theme[]): Theme[] {
  const sortable = list.map((theme) => ({ theme, sortKey: getSortKey(theme) }));
  sortable.sort((a, b) => a.sortKey[0] - b.sortKey[0] || a.sortKey[1] - b.sortKey[1]);
  return sortable.map(({ theme }) => theme);
}

/** Used if the response doesn't contain the limits. The cloud enforces them anyway. */
const getDefaultCount = (list: readonly Theme[]): ThemeLibrary['themeCount'] => ({
  usedThemeCount: list.filter(({ themeDownload }) => onLock.includes(themeDownload)).length,
  maxThemeCount: Number.POSITIVE_INFINITY,
  maxUploadThemeCount: Number.POSITIVE_INFINITY,
  isLimitedTimeFreeAvailable: false,
});

/** `ThemePicture` shows a placeholder for this unknown version. */
const invalidDesc: ThemeDesc = { ver: 0 };

function readDesc(text: string): ThemeDesc {
  const { url, checksum, fileType, ...others } = omitNulls(parseJsonObject(text));
  return {
    ...others,
    url: stringOrUndefined(url),
    checksum: stringOrUndefined(checksum),
    fileType: stringOrUndefined(fileType),
  };
}

export function readTheme({ themeDesc, ...theme }: ThemeRow): Theme {
  const picture = tryRead(`The picture of theme ${theme.themeId}`, () => readDesc(themeDesc));
  return { ...theme, themeDesc: picture ?? invalidDesc };
}

async function fetchUserDetail(card: Card, user: User): Promise<Maybe<LockUserDetail>> {
  const { data } = await getUserDetail(card, user);
  // The cloud omits the two status fields, e.g. for users who never had a theme. 0 means that no change is
  // pending.
  return (
    data && {
      ...data,
      customEnabledStatus: data.customEnabledStatus ?? 0,
      themeSyncedStatus: data.themeSyncedStatus ?? 0,
    }
  );
}

export async function getThemes(card: Card, user: User): Promise<ThemesOfUser> {
  const { deviceId } = card;
  const [{ data }, userDetail] = await Promise.all([
    GENERAL_LOCK_API.GENERAL_LOCK_GET_CUSTOM_THEME_INFO({ deviceId }),
    fetchUserDetail(card, user),
  ]);
  const themelist = sortThemes((data.themelist ?? []).map(readTheme));
  const themeCount = { ...getDefaultCount(themelist), ...omitNulls(data.themeCount ?? {}) };
  return { themeInfo: { ...data, themelist, themeCount }, userDetail };
}

// The lock executes the following commands later, and a push notification reports the result. Until then they
// can be undone.

async function requestWithKeepAlive(
  card: Card,
  request: () => Promise<EnvelopeA>,
): Promise<EnvelopeA> {
  if (card.customThemeNeedDeviceKeepAlive) {
    await requireKeepAlive(card);
  }
  return request();
}

/** The change itself has succeeded, so a failed reload is only logged. */
const undefinedOnFailure = <Result>(result: Promise<Result>): Promise<Result | undefined> =>
  result.catch((error) => {
    Log_W('The themes could not be reloaded after a change', error);
    return undefined;
  });

export async function setThemeEnabled(card: Card, user: User, status: boolean) {
  const request = { deviceId: card.deviceId, uid: user.id, status };
  await requestWithKeepAlive(card, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_CHANGE_CUSTOM_THEME_STATUS(request),
  );
  return undefinedOnFailure(fetchUserDetail(card, user));
}

/** Undoes a pending `setThemeEnabled`. `optType`: `REVOCATION_DISABLE_THEME` or `REVOCATION_ENABLE_THEME`. */
export async function cancelThemeSwitch(card: Card, user: User, optType: number) {
  const request = { deviceId: card.deviceId, uid: user.id, optType };
  await requestWithKeepAlive(card, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS(request),
  );
  return undefinedOnFailure(fetchUserDetail(card, user));
}

/**
 * Resolves to undefined if only the reload fails. Resolves to null if the cloud rejects the change with one
 * of the few error codes that `HTTPClient` doesn't throw.
 */
async function changeThemes(card: Card, user: User, request: () => Promise<EnvelopeA>) {
  const { resultCode } = await requestWithKeepAlive(card, request);
  return resultCode === 0 ? undefinedOnFailure(getThemes(card, user)) : null;
}

export const setTheme = (card: Card, user: User, themeId: number) =>
  changeThemes(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_SET_THEME_TO_LOCK({
      deviceId: card.deviceId,
      uid: user.id,
      themeId,
    }),
  );

export const replacePendingTheme = (card: Card, user: User, themeId: number) =>
  changeThemes(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_CHANGE_SET_THEME_TO_LOCK({
      deviceId: card.deviceId,
      uid: user.id,
      themeId,
      optType: CHANGE_USER_THEME,
    }),
  );

/** The theme stays in the library. */
export const removeTheme = (card: Card, user: User, themeId: number) =>
  changeThemes(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REMOVE_THEME_FROM_LOCK({
      deviceId: card.deviceId,
      themeId,
      type: 1, // 0 would add the theme
    }),
  );

export const cancelThemeRemoval = (card: Card, user: User, themeId: number) =>
  changeThemes(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REVOCATION_REMOVE_THEME_FROM_LOCK({
      deviceId: card.deviceId,
      themeId,
      optType: REVOCATION_REMOVE_THEME_FROM_LOCK,
    }),
  );

export const deleteTheme = (card: Card, user: User, themeId: number) =>
  changeThemes(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_DELETE_THEME({ deviceId: card.deviceId, themeId }),
  );

export const cancelThemeDeletion = (card: Card, user: User, themeId: number) =>
  changeThemes(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REVOCATION_DELETE_THEME({ deviceId: card.deviceId, themeId }),
  );
