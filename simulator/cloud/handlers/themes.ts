import { themeCalls } from '@orsel/cloud/api/themeCalls';
import { themes } from '@orsel/foundation/constants/themes';
import type { GeneralLock } from '../../devices/general/GeneralLock';
import { loadThemeStrips } from '../../devices/general/loadThemeStrips';
import * as tasks from '../../devices/general/themeTasks';
import { createTokenForNewFile } from '../../net/uploads';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { requireGeneralLock } from '../locks/requireGeneralLock';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE } = themes;

type LockRequest<More> = CloudRequest<{ readonly deviceId: string } & More>;
type ThemeRequest = LockRequest<{ readonly themeId: number }>;

const requireRequestedLock = (request: LockRequest<unknown>) =>
  requireGeneralLock(request, request.fields.deviceId);

function getLockUser(request: LockRequest<{ readonly uid: number | string }>) {
  const generalLock = requireRequestedLock(request);
  return { generalLock, user: generalLock.people.requireUser(request.fields.uid) };
}

function getLockTheme(request: ThemeRequest) {
  const generalLock = requireRequestedLock(request);
  const theme = generalLock.themes.find(request.fields.themeId);
  if (!theme) {
    throw new ServiceError('ERR_HTTP_SERVER_DEVICE_THEME_NOT_EXIST');
  }
  return { generalLock, theme };
}

function requirePermission({ account }: ThemeRequest, generalLock: GeneralLock, uploader?: number) {
  if (!generalLock.people.isAdministrator(account) && account.userId !== uploader) {
    throw new ServiceError('ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED');
  }
}

function requireFreeSlot({ themes }: GeneralLock, themeId: number) {
  const isOnLock = themes.rowsOnLock.some((theme) => theme.themeId === themeId);
  if (!isOnLock && themes.rowsOnLock.length >= themes.limits.maxThemeCount) {
    throw new ServiceError('ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT');
  }
}

/** A change can only be undone until the lock has applied it. */
function requirePending(isPending: boolean) {
  if (!isPending) {
    throw new ServiceError(
      'ERROR_HTTP_NOTI_NOT_EXIST',
      'The lock has already carried out the operation',
    );
  }
}

export const themeHandlers = handleCalls(themeCalls, {
  GENERAL_LOCK_GET_CUSTOM_THEME_INFO(request) {
    const { rows, rowsOnLock, limits } = requireRequestedLock(request).themes;
    return {
      themelist: [...rows],
      themeCount: {
        ...limits,
        usedThemeCount: rowsOnLock.length,
        isLimitedTimeFreeAvailable: true,
      },
    };
  },

  GENERAL_LOCK_CHANGE_CUSTOM_THEME_STATUS(request) {
    const { generalLock, user } = getLockUser(request);
    generalLock.queueTask(
      tasks.setThemesEnabled(generalLock, request.account, user, request.fields.status),
    );
  },

  GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS(request) {
    const { generalLock, user } = getLockUser(request);
    const choice = generalLock.themes.getChoice(user);
    // 0: no change is pending.
    requirePending(choice.customEnabledStatus !== 0);
    // Makes the lock ignore the queued task.
    choice.customEnabledStatus = 0;
  },

  GENERAL_LOCK_SET_THEME_TO_LOCK(request) {
    const { generalLock, user } = getLockUser(request);
    const { theme } = getLockTheme(request);
    requireFreeSlot(generalLock, theme.themeId);
    generalLock.queueTask(tasks.setTheme(generalLock, request.account, user, theme.themeId));
  },

  GENERAL_LOCK_CHANGE_SET_THEME_TO_LOCK(request) {
    const { generalLock, user } = getLockUser(request);
    const { theme } = getLockTheme(request);
    const choice = generalLock.themes.getChoice(user);
    // 1: the lock hasn't received the user's new theme yet.
    requirePending(choice.themeSyncedStatus === 1);
    requireFreeSlot(generalLock, theme.themeId);
    choice.themeIdSyncing = theme.themeId;
  },

  GENERAL_LOCK_REMOVE_THEME_FROM_LOCK(request) {
    const { generalLock, theme } = getLockTheme(request);
    requirePermission(request, generalLock);
    if (theme.themeDownload !== state.IS_SETTED) {
      throw new ServiceError('ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED');
    }
    // `false`: the theme stays in the library.
    generalLock.queueTask(tasks.discardTheme(generalLock, request.account, theme, false));
  },

  GENERAL_LOCK_REVOCATION_REMOVE_THEME_FROM_LOCK(request) {
    const { generalLock, theme } = getLockTheme(request);
    requirePending(theme.themeDownload === state.REMOVE_FROM_LOCK);
    tasks.cancelDiscard(generalLock, theme);
  },

  GENERAL_LOCK_DELETE_THEME(request) {
    const { generalLock, theme } = getLockTheme(request);
    requirePermission(request, generalLock, theme.themeUploadUid);
    generalLock.queueTask(tasks.discardTheme(generalLock, request.account, theme, true));
  },

  GENERAL_LOCK_REVOCATION_DELETE_THEME(request) {
    const { generalLock, theme } = getLockTheme(request);
    // The two states of a pending deletion have the highest numbers.
    requirePending(theme.themeDownload >= state.DELETE_SETTED_THEME);
    tasks.cancelDiscard(generalLock, theme);
  },

  GENERAL_LOCK_GET_UPLOAD_THEME_OSS_TOKEN(request) {
    requireRequestedLock(request);
    return request.fields.filenames.map((filename) => ({
      ...createTokenForNewFile(request.world, 'themes', filename),
      filename,
    }));
  },

  async GENERAL_LOCK_CREATE_THEME(request) {
    const { themeName, themeDesc } = request.fields;
    const generalLock = requireRequestedLock(request);
    const { maxUploadThemeCount } = generalLock.themes.limits;
    const personalThemes = generalLock.themes.rows.filter(
      ({ themeType }) => themeType === THEME_TYPE.PERSONAL_THEME_FROM_QUILLMARSH,
    );
    if (personalThemes.length >= maxUploadThemeCount) {
      throw new ServiceError('ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT');
    }
    const drawing = await loadThemeStrips(generalLock, themeDesc);
    const themeUploadUid = request.account.userId;
    return generalLock.themes.add({ themeName, themeDesc, themeUploadUid }, drawing);
  },
});
