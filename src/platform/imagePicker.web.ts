import type { ImagePicker } from './imagePicker.types';
import { simulatedFacility } from './simulated/facilities';

export const imagePicker: ImagePicker = simulatedFacility('ImagePicker');
