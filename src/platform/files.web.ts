import type { DeviceFiles, DeviceFolders } from './files.types';
import { simulatedFacility } from './simulated/facilities';

export const folders: DeviceFolders = {
  documents: '/app/documents',
  caches: '/app/caches',
  externalFiles: '/app/external',
  editedImages: '/app/caches/edited',
};

export const files: DeviceFiles = simulatedFacility('Files');
