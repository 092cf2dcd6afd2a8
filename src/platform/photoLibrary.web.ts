import type { PhotoLibrary } from './photoLibrary.types';
import { simulatedFacility } from './simulated/facilities';

export const photoLibrary: PhotoLibrary = simulatedFacility('PhotoLibrary');
