import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import type { ImageEditor } from './imageEditor.types';

type Change = (image: ReturnType<typeof ImageManipulator.manipulate>) => void;

export const imageEditor: ImageEditor = {
  crop: (address, { offset, size, displaySize }) =>
    change(address, (image) => {
      image.crop({ originX: offset.x, originY: offset.y, ...size }).resize(displaySize);
    }),
  rotate: (address, degrees) =>
    change(address, (image) => {
      image.rotate(degrees);
    }),
};

async function change(address: string, apply: Change): Promise<string> {
  const image = ImageManipulator.manipulate(address);
  apply(image);
  const drawn = await image.renderAsync();
  const { uri } = await drawn.saveAsync({ format: SaveFormat.JPEG, compress: 1 });
  return uri;
}
