import { FormField } from './FormField';

interface PhoneFieldProps {
  value: string;
  /** The number is read-only without this. */
  onChange?: (phone: string) => void;
  onSubmit?: () => void;
  placeholder: string;
}

/**
 * A phone number field that focuses itself. Has no length limit: a pasted number may contain blanks and the
 * country code, and a limit would cut off its end.
 */
export function PhoneField({ onSubmit, ...field }: PhoneFieldProps) {
  return (
    <FormField
      {...field}
      autoFocus={field.onChange !== undefined}
      onSubmitEditing={onSubmit}
      inputMode="numeric"
      // The country code has its own field.
      autoComplete="tel-national"
    />
  );
}
