import { Log_W } from '@orsel/foundation/log/Log';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { imagePicker } from '@platform/imagePicker';
import type { PickedImage, PickerFailure, PickerOptions } from '@platform/imagePicker.types';
import type { BaseComponent } from './BaseComponent';

export type PhotoSource = 'camera' | 'album';

/** Whoever gets no photo is to know why. */
const reasons: Readonly<Partial<Record<PickerFailure, StringKey>>> = {
  unsupportedImage: 'customThemeStoragePage.unsupportImageFormatTitle',
  noCameraPermission: 'customThemeStoragePage.cameraPermissionTitle',
  noLibraryPermission: 'customThemeStoragePage.cameraPermissionTitle',
  cameraFailed: 'customThemeStoragePage.openCameraFailedTitle',
  albumFailed: 'customThemeStoragePage.openAlbumFailedTitle',
};

/**
 * The user takes or chooses a photo and cuts out a part of it, which comes in the wanted size. Null
 * when nothing came of it: the user knows the reason then, or just had a change of mind.
 */
export async function pickPhoto(
  pageView: BaseComponent,
  source: PhotoSource,
  size: Pick<PickerOptions, 'width' | 'height' | 'quality'>,
): Promise<PickedImage | null> {
  const open = source === 'camera' ? imagePicker.openCamera : imagePicker.openAlbum;
  const cancelText = strings('common.cancelTxt');
  const confirmText = strings('common.confirmTxt');
  try {
    return await open({ ...size, cancelText, confirmText });
  } catch (failure) {
    Log_W('No photo was picked', failure);
    const { code = 'other' } = failure as { code?: PickerFailure };
    const reason = reasons[code];
    if (reason) {
      pageView.showHUDMessage(strings(reason));
    }
    return null;
  }
}
