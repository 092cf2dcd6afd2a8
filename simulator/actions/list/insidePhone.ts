import type { PickerFailure } from '@platform/imagePicker.types';
import { bluetooth } from '../../phone/Bluetooth';
import { gifPadding } from '../../phone/gifPadding';
import { location } from '../../phone/location';
import { photoPicker } from '../../phone/PhotoPicker';
import { action } from '../Action';

const group = 'Phone hardware';

const photoOutcomes = {
  picture: 'Picture selected',
  cancelled: 'Cancelled',
  unsupportedImage: 'Unsupported file',
  noCameraPermission: 'No camera permission',
  noLibraryPermission: 'No photos permission',
  cameraFailed: 'Camera error',
  albumFailed: 'Photo library error',
  other: 'Other error',
} satisfies Record<'picture' | PickerFailure, string>;

export const insidePhone = [
  action({
    name: 'setBluetooth',
    title: 'Bluetooth',
    group,
    fields: {
      state: {
        value(world) {
          const { isSupported, on } = bluetooth(world);
          return isSupported ? (on ? 'on' : 'off') : 'none';
        },
        choices: { on: 'On', off: 'Off', none: 'Unsupported' },
      },
    },
    run(world, { state }) {
      const radio = bluetooth(world);
      radio.isSupported = state !== 'none';
      radio.on = state === 'on';
    },
  }),

  action({
    name: 'setLocation',
    title: 'Location services',
    group,
    fields: {
      state: {
        value: (world) => (location(world).on ? 'on' : 'off'),
        choices: { on: 'On', off: 'Off' },
      },
    },
    run(world, { state }) {
      location(world).on = state === 'on';
    },
  }),

  action({
    name: 'guardKeys',
    title: 'Secure hardware',
    group,
    fields: {
      present: {
        value: ({ phone }) => (phone.keys.hasSecureHardware ? 'yes' : 'no'),
        choices: { yes: 'Yes', no: 'No' },
      },
    },
    run({ phone }, { present }) {
      phone.keys.hasSecureHardware = present === 'yes';
    },
  }),

  action({
    name: 'choosePhoto',
    title: 'Photo picker',
    group,
    fields: {
      outcome: { value: (world) => photoPicker(world).outcome, choices: photoOutcomes },
    },
    run(world, { outcome }) {
      photoPicker(world).outcome = outcome;
    },
  }),

  action({
    name: 'setPictureSize',
    title: 'Theme pictures',
    group,
    fields: {
      size: {
        value: (world) => String(gifPadding(world).bytesPerLine),
        // With 1000 extra bytes per line of pixels, the user's picture is too large for a lock's theme.
        choices: { 0: 'Small', 1000: 'Too large' },
      },
    },
    run(world, { size }) {
      gifPadding(world).bytesPerLine = Number(size);
    },
  }),

  action({
    name: 'loseKeys',
    title: "Delete the phone's keys",
    group,
    run(world) {
      world.phone.keys.clear();
      world.events.add({ kind: 'world', title: "The phone's keys were deleted" });
    },
  }),
];
