import type { DeviceFiles, DeviceFolders } from './files.types';
import { simulatedFacility } from './simulated/facilities';

export const folders: DeviceFolders = {
  documents: '/app/documents',
  caches: '/app/caches',
  externalFiles: '/app/external',
  editedImages: '/app/caches/edited',
};

/** They lie on the simulated phone, where the native modules find them too. */
export const files: DeviceFiles = simulatedFacility('Files');
