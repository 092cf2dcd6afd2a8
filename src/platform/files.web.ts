import type { DeviceFiles, DeviceFolders } from './files.types';
import { simulatedFacility } from './simulated/facilities';

export const folders: DeviceFolders = {
  documents: '/app/documents',
  caches: '/app/caches',
  externalFiles: '/app/external',
  editedImages: '/app/caches/edited',
};

/** The files are on the simulated phone, where its native modules can read them. */
export const files: DeviceFiles = simulatedFacility('Files');
