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
import { tryParse } from '@orsel/foundation/utils/tryParse';
import { getUserDetail, type ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { requireKeepAlive } from './shared/keepAlive';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE: type } = themes;
const { CHANGE_USER_THEME, REVOCATION_REMOVE_THEME_FROM_LOCK } =
  themes.THEME_REVOCATION_OPERATE_TYPE;

type Card = CardDeviceInfoModel;
type User = Pick<ListedUser, 'id' | 'userName'>;

/** Where a theme's picture is. */
export interface ThemeDesc {
  /** 2 and 3: the picture lies under the lock's file key. None and 4: it is plain. */
  readonly ver?: number;
  readonly url?: string;
  /** The digest of the file as it lies there. */
  readonly checksum?: string;
  readonly fileType?: string;
}

export interface Theme extends Readonly<Omit<ThemeRow, 'themeDesc'>> {
  readonly themeDesc: ThemeDesc;
}

export interface ThemeInfo {
  /** In the order in which they are shown. */
  readonly themelist: readonly Theme[];
  readonly themeCount: Readonly<ThemeLibrary['themeCount']>;
}

export interface ThemesOfUser {
  readonly themeInfo: ThemeInfo;
  /** What the user has chosen; nothing for somebody whom the lock has lost. */
  readonly userDetail: Maybe<LockUserDetail>;
}

const onLock: readonly number[] = [
  state.IS_SETTED,
  state.REMOVE_FROM_LOCK,
  state.DELETE_SETTED_THEME,
];
const personal: readonly number[] = [
  type.PERSONAL_THEME_FROM_QUILLMARSH,
  type.PERSONAL_THEME_FROM_PARTNER,
];

/** Those on the lock come first, then everybody's, then those that users have made. */
const placeOf = ({ themeDownload, themeType, themeDeviceSort, themeDefaultSort }: Theme) => {
  if (onLock.includes(themeDownload)) {
    return [0, themeDeviceSort] as const;
  }
  return [personal.includes(themeType) ? 2 : 1, themeDefaultSort] as const;
};

function inOrder(list: readonly Theme[]): Theme[] {
  const placed = list.map((theme) => ({ theme, place: placeOf(theme) }));
  placed.sort((a, b) => a.place[0] - b.place[0] || a.place[1] - b.place[1]);
  return placed.map(({ theme }) => theme);
}

/** Where the cloud tells no limits, it sets them itself. */
const countOf = (list: readonly Theme[]): ThemeLibrary['themeCount'] => ({
  usedThemeCount: list.filter(({ themeDownload }) => onLock.includes(themeDownload)).length,
  maxThemeCount: Number.POSITIVE_INFINITY,
  maxUploadThemeCount: Number.POSITIVE_INFINITY,
  isLimitedTimeFreeAvailable: false,
});

/** No theme has this version, so it shows as one that can't be loaded. */
const unreadable: ThemeDesc = { ver: 0 };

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
  const picture = tryParse(`The picture of theme ${theme.themeId}`, () => readDesc(themeDesc));
  return { ...theme, themeDesc: picture ?? unreadable };
}

async function detailOf(card: Card, user: User): Promise<Maybe<LockUserDetail>> {
  const { data } = await getUserDetail(card, user);
  // Where the cloud tells nothing, as of somebody who never had a theme, nothing is on its way.
  return (
    data && {
      ...data,
      customEnabledStatus: data.customEnabledStatus ?? 0,
      themeSyncedStatus: data.themeSyncedStatus ?? 0,
    }
  );
}

/** The lock's themes, and what the user has chosen of them. */
export async function getThemes(card: Card, user: User): Promise<ThemesOfUser> {
  const { deviceId } = card;
  const [{ data }, userDetail] = await Promise.all([
    GENERAL_LOCK_API.GENERAL_LOCK_GET_CUSTOM_THEME_INFO({ deviceId }),
    detailOf(card, user),
  ]);
  const themelist = inOrder((data.themelist ?? []).map(readTheme));
  const themeCount = { ...countOf(themelist), ...omitNulls(data.themeCount ?? {}) };
  return { themeInfo: { ...data, themelist, themeCount }, userDetail };
}

// What follows is for the lock to do; a push tells when it is done. Until then it can be taken back.

async function requestWithKeepAlive(
  card: Card,
  request: () => Promise<EnvelopeA>,
): Promise<EnvelopeA> {
  if (card.customThemeNeedDeviceKeepAlive) {
    await requireKeepAlive(card);
  }
  return request();
}

/** What the cloud has taken doesn't fail any more: news that can't be had now come with the next look. */
const undefinedOnFailure = <News>(news: Promise<News>): Promise<News | undefined> =>
  news.catch((error) => {
    Log_W('The themes are not known after a change', error);
    return undefined;
  });

/** Switches the user's theme on or off. */
export async function setThemeEnabled(card: Card, user: User, status: boolean) {
  const request = { deviceId: card.deviceId, uid: user.id, status };
  await requestWithKeepAlive(card, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_CHANGE_CUSTOM_THEME_STATUS(request),
  );
  return undefinedOnFailure(detailOf(card, user));
}

/** `optType` says which of the two is taken back. */
export async function cancelThemeSwitch(card: Card, user: User, optType: number) {
  const request = { deviceId: card.deviceId, uid: user.id, optType };
  await requestWithKeepAlive(card, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS(request),
  );
  return undefinedOnFailure(detailOf(card, user));
}

/** Gives the themes as they are now, if that is known, or null when the cloud did not take the change. */
async function change(card: Card, user: User, request: () => Promise<EnvelopeA>) {
  const { resultCode } = await requestWithKeepAlive(card, request);
  return resultCode === 0 ? undefinedOnFailure(getThemes(card, user)) : null;
}

export const setTheme = (card: Card, user: User, themeId: number) =>
  change(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_SET_THEME_TO_LOCK({
      deviceId: card.deviceId,
      uid: user.id,
      themeId,
    }),
  );

/** In place of the one that is on its way to the lock. */
export const replacePendingTheme = (card: Card, user: User, themeId: number) =>
  change(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_CHANGE_SET_THEME_TO_LOCK({
      deviceId: card.deviceId,
      uid: user.id,
      themeId,
      optType: CHANGE_USER_THEME,
    }),
  );

/** It stays in the library. */
export const removeTheme = (card: Card, user: User, themeId: number) =>
  change(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REMOVE_THEME_FROM_LOCK({
      deviceId: card.deviceId,
      themeId,
      type: 1,
    }),
  );

export const cancelThemeRemoval = (card: Card, user: User, themeId: number) =>
  change(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REVOCATION_REMOVE_THEME_FROM_LOCK({
      deviceId: card.deviceId,
      themeId,
      optType: REVOCATION_REMOVE_THEME_FROM_LOCK,
    }),
  );

export const deleteTheme = (card: Card, user: User, themeId: number) =>
  change(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_DELETE_THEME({ deviceId: card.deviceId, themeId }),
  );

export const cancelThemeDeletion = (card: Card, user: User, themeId: number) =>
  change(card, user, () =>
    GENERAL_LOCK_API.GENERAL_LOCK_REVOCATION_DELETE_THEME({ deviceId: card.deviceId, themeId }),
  );
