import type { ImageEditor } from './imageEditor.types';
import { simulatedFacility } from './simulated/facilities';

export const imageEditor: ImageEditor = simulatedFacility('ImageEditor');
