import { Log_W } from '@orsel/foundation/log/Log';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { imagePicker } from '@platform/imagePicker';
import type { PickedImage, PickerFailure, PickerOptions } from '@platform/imagePicker.types';
import type { BaseComponent } from './BaseComponent';
import { promptToOpenSettings } from './dialogs/promptToOpenSettings';

export type PhotoSource = 'camera' | 'album';

/** Whoever gets no photo is to know why. */
const errorTexts: Readonly<Partial<Record<PickerFailure, StringKey>>> = {
  unsupportedImage: 'customThemeStoragePage.unsupportImageFormatTitle',
  cameraFailed: 'customThemeStoragePage.openCameraFailedTitle',
  albumFailed: 'customThemeStoragePage.openAlbumFailedTitle',
};

const deniedPermissions: Readonly<Partial<Record<PickerFailure, PhotoSource>>> = {
  noCameraPermission: 'camera',
  noLibraryPermission: 'album',
};

/** A phone asks only once whether the app may use either. */
export const showPhotoPermissionDenied = (pageView: BaseComponent, source: PhotoSource) =>
  promptToOpenSettings(
    pageView,
    source === 'camera'
      ? strings('permissionMessage.noCameraPermissionPopContent')
      : strings('permissionMessage.noPhotoPermissionPopContent'),
    { shouldStay: true },
  );

/**
 * The user takes or chooses a photo and cuts out a part of it, which comes in the wanted size. Null
 * when nothing came of it: the user knows the reason then, or just had a change of mind. Whoever gets
 * one calls `forgetPhoto` once nobody needs its file any more.
 */
export async function pickPhoto(
  pageView: BaseComponent,
  source: PhotoSource,
  size: Pick<PickerOptions, 'width' | 'height' | 'quality'>,
): Promise<PickedImage | null> {
  const open = source === 'camera' ? imagePicker.openCamera : imagePicker.openAlbum;
  const cancelText = strings('common.cancelTxt');
  const confirmText = strings('common.confirmTxt');
  const loadingText = strings('common.hubLoadingTitle');
  try {
    return await open({ ...size, cancelText, confirmText, loadingText });
  } catch (error) {
    Log_W('No photo was picked', error);
    const { code = 'other' } = error as { code?: PickerFailure };
    const reason = errorTexts[code];
    const deniedSource = deniedPermissions[code];
    if (reason) {
      pageView.showHUDMessage(strings(reason));
    } else if (deniedSource) {
      await showPhotoPermissionDenied(pageView, deniedSource);
    }
    return null;
  }
}

export const deletePhotoFile = ({ path }: PickedImage): Promise<void> =>
  imagePicker.discard(path).catch((error) => Log_W('A photo stays on the phone', error));
