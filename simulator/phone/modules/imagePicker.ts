import { facility } from '../PhoneModule';
import { photoPicker } from '../PhotoPicker';

export const imagePicker = facility('ImagePicker', (world) => ({
  openCamera: (options) => photoPicker(world).pick('photo-selfie.jpg', options),
  openAlbum: (options) => photoPicker(world).pick('photo-cat.jpg', options),
  forget: (path) => world.phone.files.remove(path),
}));
