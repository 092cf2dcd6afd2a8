import { localeFromTag } from '@orsel/i18n/strings';
import type { Translations } from '../sample/translations';
import type { World } from '../world/World';

/** What the cloud tells somebody, in the language of their phone. */
export const pickTranslation = ({ phone }: World, words: Translations) =>
  words[localeFromTag(phone.facts.locale)];
