import { randomUUID } from 'node:crypto';
import type { Sharp } from 'sharp';
import { openPhoto } from '../openPhoto';
import { facility } from '../PhoneModule';

export const imageEditor = facility('ImageEditor', ({ phone: { files } }) => {
  async function save(picture: Sharp): Promise<string> {
    const path = `/app/caches/edited/${randomUUID()}.jpg`;
    files.write(path, await picture.jpeg().toBuffer());
    return `file://${path}`;
  }

  return {
    async crop(url, { offset: { x: left, y: top }, size, displaySize }) {
      const image = await openPhoto(files.read(url));
      const part = image.extract({ left, top, ...size });
      return save(part.resize({ ...displaySize, fit: 'fill' }));
    },
    rotate: async (url, degrees) => save((await openPhoto(files.read(url))).rotate(degrees)),
  };
});
