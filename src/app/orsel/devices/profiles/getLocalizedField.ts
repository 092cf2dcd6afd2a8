import { getCurrentLocal } from '@orsel/i18n/strings';

/** A field of a profile in the current language: its variant, if that holds anything, else itself. */
export function getLocalizedField<Document extends object, Field extends keyof Document & string>(
  document: Document,
  field: Field,
): Document[Field] {
  // The variants of a field are of its own type.
  const variants = document as Readonly<Record<string, Document[Field] | undefined>>;
  return variants[`${field}_${getCurrentLocal()}`] || document[field];
}
