import { apiOf } from './apiOf';
import { sanitizerCalls } from './sanitizerCalls';

export const SANITIZER_API = apiOf(sanitizerCalls);
