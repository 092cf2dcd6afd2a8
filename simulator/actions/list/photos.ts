import type { PickerFailure } from '@platform/imagePicker.types';
import { photoPicker } from '../../phone/PhotoPicker';
import { action } from '../Action';

const outcomes = {
  picture: 'A picture',
  cancelled: 'Nothing: the person leaves',
  unsupportedImage: 'No picture in the file',
  noCameraPermission: 'The camera is not allowed',
  noLibraryPermission: 'The album is not allowed',
  cameraFailed: 'The camera does not open',
  albumFailed: 'The album does not open',
  other: 'Another failure',
} satisfies Record<'picture' | PickerFailure, string>;

export const choosePhoto = action({
  name: 'choosePhoto',
  title: 'Taking or choosing a photo gives',
  group: 'Phone',
  fields: {
    outcome: {
      label: 'Outcome',
      value: (world) => photoPicker(world).outcome,
      choices: outcomes,
    },
  },
  run(world, { outcome }) {
    photoPicker(world).outcome = outcome;
  },
});
