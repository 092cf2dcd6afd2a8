import { openCamera, openPicker, type PickerErrorCode } from 'react-native-image-crop-picker';
import { files, folders } from './files';
import type { ImagePicker, PickedImage, PickerFailure, PickerOptions } from './imagePicker.types';

const FAILURES: { [code in PickerErrorCode]?: PickerFailure } = {
  E_PICKER_CANCELLED: 'cancelled',
  E_NO_IMAGE_DATA_FOUND: 'unsupportedImage',
  E_CROPPER_IMAGE_NOT_FOUND: 'unsupportedImage',
  E_CANNOT_SAVE_IMAGE: 'unsupportedImage',
  // On Android, the next two can mean anything. They aren't 'other', because the user must see a message.
  E_ACTIVITY_DOES_NOT_EXIST: 'unsupportedImage',
  E_CALLBACK_ERROR: 'unsupportedImage',
  E_NO_CAMERA_PERMISSION: 'noCameraPermission',
  E_NO_LIBRARY_PERMISSION: 'noLibraryPermission',
  E_FAILED_TO_OPEN_CAMERA: 'cameraFailed',
  E_CAMERA_IS_NOT_AVAILABLE: 'cameraFailed',
  E_CANNOT_LAUNCH_CAMERA: 'cameraFailed',
  E_PICKER_CANNOT_RUN_CAMERA_ON_SIMULATOR: 'cameraFailed',
  E_FAILED_TO_SHOW_PICKER: 'albumFailed',
};

/** Number of open pickers and of images that haven't been discarded. */
let imagesInUse = 0;

export const imagePicker: ImagePicker = {
  openCamera: (options) => pick(openCamera, options),
  openAlbum: (options) => pick(openPicker, options),
  async discard(path) {
    imagesInUse -= 1;
    if (imagesInUse === 0) {
      // Deletes both folders in which the package leaves temporary files, including its copy of the uncropped
      // photo.
      await files.remove(path.slice(0, path.lastIndexOf('/')));
      await files.remove(`${folders.caches}/react-native-image-crop-picker`);
    }
  },
};

async function pick(
  open: typeof openPicker,
  { width, height, quality, cancelText, confirmText, loadingText }: PickerOptions,
): Promise<PickedImage> {
  imagesInUse += 1;
  try {
    const image = await open({
      mediaType: 'photo',
      width,
      height,
      cropping: true,
      includeBase64: true,
      forceJpg: true,
      compressImageQuality: quality,
      cropperCancelText: cancelText,
      cropperChooseText: confirmText,
      loadingLabelText: loadingText,
    });
    const path = image.path.replace('file://', '');
    return { path, width: image.width, height: image.height, data: image.data ?? '' };
  } catch (error) {
    imagesInUse -= 1;
    const code = (error as { code?: PickerErrorCode }).code;
    throw Object.assign(new Error(`No picture: ${code}`, { cause: error }), {
      code: (code && FAILURES[code]) ?? 'other',
    });
  }
}
