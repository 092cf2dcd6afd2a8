/*
 * Guides the user from the wish for a personal theme to an uploaded photo. `promptForSource`
 * refuses at once if the account, the lock or the number of themes rules it out, and otherwise
 * opens an action sheet. The chosen source runs through `createFrom`: permission, picker, upload,
 * deletion of the photo file. Errors of the upload are shown here, while a created theme is handed
 * to `onCreated`, provided that the user hasn't left the page.
 */
import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import {
  requestPhotoPermission,
  requestScanPermission,
} from '@orsel/cloud/permissions/PermissionUtils';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { themes } from '@orsel/foundation/constants/themes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Config } from '@orsel/foundation/session/Config';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import {
  deletePhotoFile,
  type PhotoSource,
  pickPhoto,
  showPhotoPermissionDenied,
} from '@orsel/framework/pickPhoto';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import { getThemeSettingRecord } from '@orsel/generallock/records/themeRecords';
import type { ThemeInfo } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import type { PickedImage } from '@platform/imagePicker.types';
import type { LockAndUser } from '../LockAndUser';
import { hasErrorPopup } from '../themeErrors';
import { isPersonal } from '../themeRules';

const { CREATE_THEME } = themes.THEME_OPERATE_RECORD_TYPE;
const sources: readonly PhotoSource[] = ['camera', 'album'];

/** In pixels, for locks whose profile doesn't contain the size. */
const DEFAULT_SCREEN_SIZE = { width: 320, height: 480 };

/**
 * Keeps no photo or theme between runs. The guard in `createFrom` is a field, so it belongs to the
 * instance: to block parallel uploads, a page has to reuse one instance.
 */
export class PhotoThemeCreator {
  constructor(
    private readonly store: BasePageStore,
    private readonly lockInfo: LockAndUser['lockInfo'],
    private readonly onCreated: (theme: ThemeRow) => Promise<void>,
  ) {}

  promptForSource(library: ThemeInfo): void {
    const { pageView } = this.store;
    const errorText = this.getUploadError(library);
    if (errorText) {
      pageView.showHUDMessage(errorText);
      return;
    }
    pageView.showActionSheetPopup({
      headerTitle: strings('customThemeStoragePage.chooseImageTitle'),
      actions: [
        { title: strings('customThemeStoragePage.cameraTitle') },
        { title: strings('customThemeStoragePage.albumTitle') },
      ],
      // Index 0 gives the camera and 1 the album, as in the titles above. An index without an
      // entry in `sources` counts as the album.
      actionPress: (index) => this.createFrom(sources[index] ?? 'album'),
    });
  }

  /**
   * Returns the text of the first check that fails, or undefined if the upload is possible. The
   * limit comes last, so a lock without upload support is reported as such even if the library is
   * full.
   */
  private getUploadError({ themelist, themeCount }: ThemeInfo): string | undefined {
    if (Config.getInstance().getIsTestAccount()) {
      // This account is for app store reviewers. It can't upload themes.
      return 'Device is offline,can not upload theme';
    }
    if (!this.lockInfo.isSupportUploadTheme()) {
      return strings('customThemeStoragePage.currentLockNotSupportUploadThemeTitle');
    }
    // The limit is reached at equality: with a maximum of 10, the tenth personal theme can still
    // be created, but not an eleventh.
    return themelist.filter(isPersonal).length >= themeCount.maxUploadThemeCount
      ? strings('customThemeStoragePage.themeCountLimitTitle')
      : undefined;
  }

  /**
   * The promise settles only after the file is deleted, so the whole run counts as pending,
   * including the time in the picker and in `onCreated`.
   */
  private readonly createFrom = ignoreWhilePending(async (source: PhotoSource) => {
    const { store } = this;
    if (!(await this.requestPermission(source))) {
      await showPhotoPermissionDenied(store.pageView, source);
      return;
    }
    // The photo is requested in the size of the lock's screen, the same size that `upload` passes
    // to `createTheme`. No photo means there is nothing to upload or delete.
    const photo = await pickPhoto(store.pageView, source, { ...this.screenSize, quality: 0.8 });
    if (!photo) {
      return;
    }
    // The page may have unmounted during picking. Only the upload depends on that; the file is
    // deleted in both cases.
    if (!store.isUnmounted) {
      await this.upload(photo);
    }
    await deletePhotoFile(photo);
  });

  /** For the camera: `requestScanPermission`, because `requestCameraPermission` doesn't prompt on iOS. */
  private requestPermission(source: PhotoSource): Promise<boolean> {
    return source === 'album'
      ? requestPhotoPermission()
      : requestScanPermission({
          callShowAuthPopup: () =>
            this.store.pageView.showReqAuthPopup({
              title: strings('permissionMessage.camera'),
              content: strings('permissionMessage.cameraContent'),
            }),
        });
  }

  /**
   * The defaults apply to each side separately, and also if the profile, the entry or its
   * `ThemeInfo` is missing. An entry with only `Height: 800` gives 320 × 800.
   */
  private get screenSize() {
    const entry = this.lockInfo.featuresProfile?.find(({ Code }) => Code === 'UploadTheme');
    const {
      Width: width = DEFAULT_SCREEN_SIZE.width,
      Height: height = DEFAULT_SCREEN_SIZE.height,
    } = entry?.ThemeInfo ?? {};
    return { width, height };
  }

  /**
   * Waits for `onCreated` too, so the photo file exists until the callback is done. The text for
   * success comes from the record of theme operations and is passed along for a user who leaves
   * before the result.
   */
  private async upload(photo: PickedImage) {
    const { store, lockInfo } = this;
    const { title: successMessage } = getThemeSettingRecord({
      optType: CREATE_THEME,
      result: ThemeResult.DONE,
    });
    // Themes created from photos have no name.
    const theme = await store.showLoadingWhile(
      store.request(generalLocks().createTheme(photo, '', lockInfo, this.screenSize), {
        messageIfUserLeft: successMessage,
        onFailure: (failure) => this.showUploadError(failure),
      }),
      {
        delay: 0,
        message: strings('customThemeStoragePage.uploadingTitle'),
        isUncancellable: true,
      },
    );
    if (theme && !store.hasUserLeft) {
      await this.onCreated(theme);
    }
  }

  /**
   * An image that is too large gets its own text, because the user can do something about it. The
   * general tip appears only if the failure has no popup of its own.
   */
  private showUploadError(failure: BaseException) {
    const { pageView } = this.store;
    if (Number(failure.code) === errorCodes.ERROR_THEME_SIZE_OVER_LIMIT) {
      pageView.showHUDMessage(strings('customThemeStoragePage.imageResolutionTooLargeTitle'));
    } else if (!hasErrorPopup(failure)) {
      pageView.showTip(strings('customThemeStoragePage.themeUploadFailedTitle'));
    }
  }
}
