import { randomUUID } from 'node:crypto';
import { facility, reactModule } from '../NativeModuleMock';

interface Options {
  width: number;
  height: number;
  compressImageQuality: number;
}

/**
 * Mocks react-native-image-crop-picker (ImageCropPicker.java, ImageCropPicker.mm). The package never deletes
 * its files, so the app must do it.
 */
export const photos = reactModule('RNCImageCropPicker', (phone) => {
  const { files } = phone.world.phone;
  const picker = facility(phone, 'ImagePicker');
  const open =
    (source: 'openCamera' | 'openAlbum') =>
    async ({ width, height, compressImageQuality: quality }: Options) => {
      // The simulated picker shows no texts, but its options require them.
      const texts = { cancelText: '', confirmText: '', loadingText: '' };
      const { path, ...image } = await picker[source]({ width, height, quality, ...texts });
      // Moves the photo from the folder of the simulated picker to the folders that the package uses.
      const bytes = files.read(path);
      files.remove(path);
      const saveCopy = (folder: string) => {
        const copy = `/app/${folder}/${randomUUID()}.jpg`;
        files.write(copy, bytes);
        return copy;
      };
      if (phone.os === 'ios') {
        return { ...image, path: saveCopy('tmp/react-native-image-crop-picker') };
      }
      // Android saves three files: the cropped, the resized and the compressed photo.
      saveCopy('caches/react-native-image-crop-picker');
      saveCopy('external/Pictures');
      return { ...image, path: `file://${saveCopy('external/Pictures')}` };
    };
  return { openCamera: open('openCamera'), openPicker: open('openAlbum') };
});
