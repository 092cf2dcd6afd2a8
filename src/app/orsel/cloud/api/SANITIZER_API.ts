import { createApi } from './createApi';
import { sanitizerCalls } from './sanitizerCalls';

export const SANITIZER_API = createApi(sanitizerCalls);
