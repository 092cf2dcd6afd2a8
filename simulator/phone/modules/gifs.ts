import { randomUUID } from 'node:crypto';
import type { FileModuleContract } from '@platform/native/FileModule';
import { gifPadding } from '../gifPadding';
import { openPhoto } from '../openPhoto';
import { nativeModule } from '../PhoneModule';

export const gifModule = nativeModule<FileModuleContract>('FileModule', (world) => ({
  async convertJPGToGIF(path) {
    const picture = await openPhoto(world.phone.files.read(path));
    // With few colors, the file is small enough for a lock.
    const { data, info } = await picture.gif({ colours: 16 }).toBuffer({ resolveWithObject: true });
    // Simulates the file size of a picture with many details.
    const gif = Buffer.concat([data, Buffer.alloc(info.height * gifPadding(world).bytesPerLine)]);
    const fileName = `${randomUUID()}.gif`;
    const filePath = `/app/external/gifs/${fileName}`;
    world.phone.files.write(filePath, gif);
    return { fileName, filePath, fileData: gif.toString('base64') };
  },
}));
