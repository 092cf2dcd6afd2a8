import { themeCalls } from '@orsel/cloud/api/themeCalls';
import { themes } from '@orsel/foundation/constants/themes';
import { drawTheme } from '../../devices/general/drawTheme';
import type { GeneralLock } from '../../devices/general/GeneralLock';
import * as tasks from '../../devices/general/themeTasks';
import { uploadToken } from '../../net/uploads';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { generalLockOf } from '../locks/requireGeneralLock';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE } = themes;

type About<More> = CloudRequest<{ readonly deviceId: string } & More>;
type AboutTheme = About<{ readonly themeId: number }>;

const lockIn = (request: About<unknown>) => generalLockOf(request, request.fields.deviceId);

function userIn(request: About<{ readonly uid: number | string }>) {
  const home = lockIn(request);
  return { home, user: home.people.userWithId(request.fields.uid) };
}

function themeIn(request: AboutTheme) {
  const home = lockIn(request);
  const theme = home.themes.find(request.fields.themeId);
  if (!theme) {
    throw new Refusal('ERR_HTTP_SERVER_DEVICE_THEME_NOT_EXIST');
  }
  return { home, theme };
}

/** The lock's administrator may do everything, who uploaded a theme may delete it. */
function checkRight({ account }: AboutTheme, home: GeneralLock, uploader?: number) {
  if (!home.people.isAdministrator(account) && account.userId !== uploader) {
    throw new Refusal('ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED');
  }
}

function checkRoom({ themes }: GeneralLock, themeId: number) {
  const isThere = themes.onLock.some((theme) => theme.themeId === themeId);
  if (!isThere && themes.onLock.length >= themes.limits.maxThemeCount) {
    throw new Refusal('ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT');
  }
}

/** What an app takes back must still be on its way to the lock. */
function checkPending(isPending: boolean) {
  if (!isPending) {
    throw new Refusal('ERROR_HTTP_NOTI_NOT_EXIST', 'The lock has done it already');
  }
}

export const themeAnswers = answers(themeCalls, {
  GENERAL_LOCK_GET_CUSTOM_THEME_INFO(request) {
    const { rows, onLock, limits } = lockIn(request).themes;
    return {
      themelist: [...rows],
      themeCount: {
        ...limits,
        usedThemeCount: onLock.length,
        isLimitedTimeFreeAvailable: true,
      },
    };
  },

  GENERAL_LOCK_CHANGE_CUSTOM_THEME_STATUS(request) {
    const { home, user } = userIn(request);
    home.file(tasks.switchTheme(home, request.account, user, request.fields.status));
  },

  GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS(request) {
    const { home, user } = userIn(request);
    const choice = home.themes.choiceOf(user);
    checkPending(choice.customEnabledStatus !== 0);
    choice.customEnabledStatus = 0;
  },

  GENERAL_LOCK_SET_THEME_TO_LOCK(request) {
    const { home, user } = userIn(request);
    const { theme } = themeIn(request);
    checkRoom(home, theme.themeId);
    home.file(tasks.setTheme(home, request.account, user, theme.themeId));
  },

  GENERAL_LOCK_CHANGE_SET_THEME_TO_LOCK(request) {
    const { home, user } = userIn(request);
    const { theme } = themeIn(request);
    const choice = home.themes.choiceOf(user);
    checkPending(choice.themeSyncedStatus === 1);
    checkRoom(home, theme.themeId);
    choice.themeIdSyncing = theme.themeId;
  },

  GENERAL_LOCK_REMOVE_THEME_FROM_LOCK(request) {
    const { home, theme } = themeIn(request);
    checkRight(request, home);
    if (theme.themeDownload !== state.IS_SETTED) {
      throw new Refusal('ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED');
    }
    home.file(tasks.discard(home, request.account, theme, false));
  },

  GENERAL_LOCK_REVOCATION_REMOVE_THEME_FROM_LOCK(request) {
    const { home, theme } = themeIn(request);
    checkPending(theme.themeDownload === state.REMOVE_FROM_LOCK);
    tasks.keep(home, theme);
  },

  GENERAL_LOCK_DELETE_THEME(request) {
    const { home, theme } = themeIn(request);
    checkRight(request, home, theme.themeUploadUid);
    home.file(tasks.discard(home, request.account, theme, true));
  },

  GENERAL_LOCK_REVOCATION_DELETE_THEME(request) {
    const { home, theme } = themeIn(request);
    checkPending(theme.themeDownload >= state.DELETE_SETTED_THEME);
    tasks.keep(home, theme);
  },

  GENERAL_LOCK_GET_UPLOAD_THEME_OSS_TOKEN(request) {
    lockIn(request);
    return request.fields.filenames.map((filename) => ({
      ...uploadToken(request.world, 'themes', filename),
      filename,
    }));
  },

  async GENERAL_LOCK_CREATE_THEME(request) {
    const { themeName, themeDesc } = request.fields;
    const home = lockIn(request);
    const { maxUploadThemeCount } = home.themes.limits;
    const own = home.themes.rows.filter(
      ({ themeType }) => themeType === THEME_TYPE.PERSONAL_THEME_FROM_QUILLMARSH,
    );
    if (own.length >= maxUploadThemeCount) {
      throw new Refusal('ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT');
    }
    const drawing = await drawTheme(home, themeDesc);
    const themeUploadUid = request.account.userId;
    return home.themes.add({ themeName, themeDesc, themeUploadUid }, drawing);
  },
});
