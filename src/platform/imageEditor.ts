import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import type { ImageEditor } from './imageEditor.types';

type Change = (image: ReturnType<typeof ImageManipulator.manipulate>) => void;

export const imageEditor: ImageEditor = {
  crop: (url, { offset, size, displaySize }) =>
    change(url, (image) => {
      image.crop({ originX: offset.x, originY: offset.y, ...size }).resize(displaySize);
    }),
  rotate: (url, degrees) =>
    change(url, (image) => {
      image.rotate(degrees);
    }),
};

async function change(url: string, apply: Change): Promise<string> {
  const image = ImageManipulator.manipulate(url);
  apply(image);
  const rendered = await image.renderAsync();
  const { uri } = await rendered.saveAsync({ format: SaveFormat.JPEG, compress: 1 });
  return uri;
}
