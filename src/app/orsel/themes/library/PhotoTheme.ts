/*
 * Turns a photo from the camera or the album into a theme for a lock. `offer` looks for an
 * objection first and, if there is none, lets the user choose a source; the choice starts `make`,
 * which gets the permission, picks the photo, uploads it and then forgets it. The page store
 * carries the messages, the loading state and the flags that tell whether the page is still there.
 * The new theme goes to the `onMade` callback unless the user has left by then.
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
import { oneAtATime } from '@orsel/framework/ignoreWhilePending';
import {
  forgetPhoto,
  type PhotoSource,
  pickPhoto,
  tellPhotoRefusal,
} from '@orsel/framework/pickPhoto';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import { getThemeSettingRecord } from '@orsel/generallock/records/themeRecords';
import type { ThemeInfo } from '@orsel/generallock/themes';
import { strings } from '@orsel/i18n/strings';
import type { PickedImage } from '@platform/imagePicker.types';
import type { UserOfLock } from '../LockAndUser';
import { isExplained } from '../refusals';
import { isPersonal } from '../themeRules';

const { CREATE_THEME } = themes.THEME_OPERATE_RECORD_TYPE;
/**
 * The position matters: `offer` looks up the source by the index of the pressed action, so this
 * order has to match the order of the titles in its action sheet.
 */
const sources: readonly PhotoSource[] = ['camera', 'album'];

/** Of a lock that doesn't tell it. */
const USUAL_SCREEN = { width: 320, height: 480 };

/** A theme that a user makes of a photo. */
export class OwnPicture {
  constructor(
    private readonly store: BasePageStore,
    private readonly lockInfo: UserOfLock['lockInfo'],
    private readonly onMade: (theme: ThemeRow) => Promise<void>,
  ) {}

  offer(library: ThemeInfo): void {
    const { pageView } = this.store;
    const objection = this.objectionTo(library);
    if (objection) {
      pageView.showHUDMessage(objection);
      return;
    }
    pageView.showActionSheetPopup({
      headerTitle: strings('customThemeStoragePage.chooseImageTitle'),
      actions: [
        { title: strings('customThemeStoragePage.cameraTitle') },
        { title: strings('customThemeStoragePage.albumTitle') },
      ],
      actionPress: (index) => this.make(sources[index] ?? 'album'),
    });
  }

  /**
   * The checks go from the account to the lock to the library, and the first that fails gives the
   * text. Undefined means that the user may choose a photo.
   */
  private objectionTo({ themelist, themeCount }: ThemeInfo): string | undefined {
    if (Config.getInstance().getIsTestAccount()) {
      return 'Device is offline,can not upload theme';
    }
    if (!this.lockInfo.isSupportUploadTheme()) {
      return strings('customThemeStoragePage.currentLockNotSupportUploadThemeTitle');
    }
    // With a maximum of 5, a user with 4 personal themes can add one more, and a user with 5 is
    // refused. Other themes in the list don't count.
    return themelist.filter(isPersonal).length >= themeCount.maxUploadThemeCount
      ? strings('customThemeStoragePage.themeCountLimitTitle')
      : undefined;
  }

  private readonly make = oneAtATime(async (source: PhotoSource) => {
    const { store } = this;
    if (!(await this.isAllowed(source))) {
      await tellPhotoRefusal(store.pageView, source);
      return;
    }
    const photo = await pickPhoto(store.pageView, source, { ...this.screenSize, quality: 0.8 });
    if (!photo) {
      return;
    }
    // The page can end while the picker is open. There is no early return for that case, because
    // the photo still has to be forgotten below.
    if (!store.hasEnded) {
      await this.upload(photo);
    }
    await forgetPhoto(photo);
  });

  private isAllowed(source: PhotoSource): Promise<boolean> {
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
   * Each side falls back by itself: a profile with `Width: 240` and no `Height` gives 240 × 480.
   * The picker and `createTheme` both read the size here, so they agree on it.
   */
  private get screenSize() {
    const entry = this.lockInfo.featuresProfile?.find(({ Code }) => Code === 'UploadTheme');
    const { Width: width = USUAL_SCREEN.width, Height: height = USUAL_SCREEN.height } =
      entry?.ThemeInfo ?? {};
    return { width, height };
  }

  private async upload(photo: PickedImage) {
    const { store, lockInfo } = this;
    const { title: done } = getThemeSettingRecord({
      optType: CREATE_THEME,
      result: ThemeResult.DONE,
    });
    const theme = await store.whileLoading(
      store.request(generalLocks().createTheme(photo, '', lockInfo, this.screenSize), {
        done,
        onFailure: (failure) => this.tellFailure(failure),
      }),
      { delay: 0, message: strings('customThemeStoragePage.uploadingTitle'), isOrder: true },
    );
    // Whoever has gone on by now finds it among the others.
    if (theme && !store.isLeft) {
      await this.onMade(theme);
    }
  }

  /**
   * `Number` lets a code that arrives as a numeric string match the constant. A failure that
   * `isExplained` accepts gets no message here, so that the user isn't told twice.
   */
  private tellFailure(failure: BaseException) {
    const { pageView } = this.store;
    if (Number(failure.code) === errorCodes.ERROR_THEME_SIZE_OVER_LIMIT) {
      pageView.showHUDMessage(strings('customThemeStoragePage.imageResolutionTooLargeTitle'));
    } else if (!isExplained(failure)) {
      pageView.showTip(strings('customThemeStoragePage.themeUploadFailedTitle'));
    }
  }
}
