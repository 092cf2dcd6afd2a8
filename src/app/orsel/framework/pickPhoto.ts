import { Log_W } from '@orsel/foundation/log/Log';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { imagePicker } from '@platform/imagePicker';
import type { PickedImage, PickerFailure, PickerOptions } from '@platform/imagePicker.types';
import type { BaseComponent } from './BaseComponent';
import { promptToOpenSettings } from './dialogs/promptToOpenSettings';

export type PhotoSource = 'camera' | 'album';

const errorTexts: Readonly<Partial<Record<PickerFailure, StringKey>>> = {
  unsupportedImage: 'customThemeStoragePage.unsupportImageFormatTitle',
  cameraFailed: 'customThemeStoragePage.openCameraFailedTitle',
  albumFailed: 'customThemeStoragePage.openAlbumFailedTitle',
};

const deniedPermissions: Readonly<Partial<Record<PickerFailure, PhotoSource>>> = {
  noCameraPermission: 'camera',
  noLibraryPermission: 'album',
};

/** Phones ask for a permission only once. After that, the user has to change it in the settings. */
export const showPhotoPermissionDenied = (pageView: BaseComponent, source: PhotoSource) =>
  promptToOpenSettings(
    pageView,
    source === 'camera'
      ? strings('permissionMessage.noCameraPermissionPopContent')
      : strings('permissionMessage.noPhotoPermissionPopContent'),
    { shouldKeepScreenOpen: true },
  );

/**
 * Lets the user take or choose a photo and crop it to `size`. Resolves with null if the user cancels or an
 * error occurs. Call `deletePhotoFile` when the file is no longer needed.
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
    const errorText = errorTexts[code];
    const deniedSource = deniedPermissions[code];
    if (errorText) {
      pageView.showHUDMessage(strings(errorText));
    } else if (deniedSource) {
      await showPhotoPermissionDenied(pageView, deniedSource);
    }
    return null;
  }
}

export const deletePhotoFile = ({ path }: PickedImage): Promise<void> =>
  imagePicker
    .discard(path)
    .catch((error) => Log_W('A temporary photo could not be deleted', error));
