import { apiOf } from './createApi';
import { sanitizerCalls } from './sanitizerCalls';

export const SANITIZER_API = apiOf(sanitizerCalls);
