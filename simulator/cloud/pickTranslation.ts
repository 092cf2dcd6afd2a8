import { localeFromTag } from '@orsel/i18n/strings';
import type { Translations } from '../sample/translations';
import type { World } from '../world/World';

export const pickTranslation = ({ phone }: World, texts: Translations) =>
  texts[localeFromTag(phone.properties.locale)];
