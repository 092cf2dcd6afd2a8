import { getCurrentLocal } from '@orsel/i18n/strings';

/** Returns a field's translation into the current language, or the field itself if there is none. */
export function getLocalizedField<Document extends object, Field extends keyof Document & string>(
  document: Document,
  field: Field,
): Document[Field] {
  // A translation has the same type as the field.
  const translations = document as Readonly<Record<string, Document[Field] | undefined>>;
  return translations[`${field}_${getCurrentLocal()}`] || document[field];
}
