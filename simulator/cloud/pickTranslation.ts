import { localeFor } from '@orsel/i18n/strings';
import type { Names } from '../sample/translations';
import type { World } from '../world/World';

/** What the cloud tells somebody, in the language of their phone. */
export const wordsFor = ({ phone }: World, words: Names) => words[localeFor(phone.facts.locale)];
