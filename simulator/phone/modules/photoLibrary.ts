import { facility } from '../PhoneModule';

export const photoLibrary = facility('PhotoLibrary', ({ phone, events }) => ({
  save(path, kind) {
    phone.files.read(path);
    events.add({ kind: 'share', title: `A ${kind} among the phone's own photos`, text: path });
  },
}));
