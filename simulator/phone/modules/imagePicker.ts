import { facility } from '../PhoneModule';
import { photoPicker } from '../PhotoPicker';

export const imagePicker = facility('ImagePicker', (world) => ({
  openCamera: (options) => photoPicker(world).pick('camera', options),
  openAlbum: (options) => photoPicker(world).pick('photos', options),
  discard: (path) => world.phone.files.remove(path),
}));
