import { randomUUID } from 'node:crypto';
import { facility, reactModule } from '../NativeModuleMock';

interface Options {
  width: number;
  height: number;
  compressImageQuality: number;
}

/** react-native-image-crop-picker: ImageCropPicker.java and ImageCropPicker.mm. It takes none of its files away. */
export const photos = reactModule('RNCImageCropPicker', (phone) => {
  const { files } = phone.world.phone;
  const picker = facility(phone, 'ImagePicker');
  const open =
    (source: 'openCamera' | 'openAlbum') =>
    async ({ width, height, compressImageQuality: quality }: Options) => {
      const texts = { cancelText: '', confirmText: '', loadingText: '' };
      const { path, ...image } = await picker[source]({ width, height, quality, ...texts });
      const bytes = files.read(path);
      files.remove(path);
      const leaveIn = (folder: string) => {
        const copy = `/app/${folder}/${randomUUID()}.jpg`;
        files.write(copy, bytes);
        return copy;
      };
      if (phone.os === 'ios') {
        return { ...image, path: leaveIn('tmp/react-native-image-crop-picker') };
      }
      leaveIn('caches/react-native-image-crop-picker');
      // The camera's own, and the resized one.
      leaveIn('external/Pictures');
      return { ...image, path: `file://${leaveIn('external/Pictures')}` };
    };
  return { openCamera: open('openCamera'), openPicker: open('openAlbum') };
});
