import { randomUUID } from 'node:crypto';
import { join } from 'node:path';
import type { PickedImage, PickerOptions } from '@platform/imagePicker.types';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { openPhoto } from './openPhoto';
import { PhoneError } from './PhoneError';

const media = join(__dirname, '../media');

const sources = {
  camera: { photo: 'photo-selfie.jpg', refusal: 'noCameraPermission' },
  photos: { photo: 'photo-cat.jpg', refusal: 'noLibraryPermission' },
} as const;

/** The phone's own screens for taking, choosing and cropping a photo. */
class PhotoPicker {
  /** The result of the next calls: "picture" for success, or a `PickerFailure`. */
  outcome = 'picture';

  constructor(private readonly world: World) {}

  async pick(
    source: keyof typeof sources,
    { width, height, quality }: PickerOptions,
  ): Promise<PickedImage> {
    const { phone } = this.world;
    const { photo, refusal } = sources[source];
    // On an iPhone, the picker itself requests the permission.
    const isAllowed = phone.properties.os !== 'ios' || (await phone.requestPermission(source));
    const outcome = isAllowed ? this.outcome : refusal;
    if (outcome !== 'picture') {
      throw new PhoneError(outcome, `No picture: ${outcome}`);
    }
    const image = await openPhoto(join(media, photo));
    const bytes = await image
      .resize(width, height)
      .jpeg({ quality: quality * 100 })
      .toBuffer();
    const path = `/app/caches/picker/${randomUUID()}.jpg`;
    this.world.phone.files.write(path, bytes);
    return { path, width, height, data: bytes.toString('base64') };
  }
}

export const photoPicker = perWorld((world) => new PhotoPicker(world));
