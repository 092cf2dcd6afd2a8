import { facility } from '../PhoneModule';

export const photoLibrary = facility('PhotoLibrary', ({ phone, events }) => ({
  save(path, kind) {
    // Throws if there is no such file.
    phone.files.read(path);
    events.add({ kind: 'share', title: `Saved ${kind}`, text: path });
  },
}));
