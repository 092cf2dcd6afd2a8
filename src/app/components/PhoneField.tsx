import { FormField } from './FormField';

interface PhoneFieldProps {
  value: string;
  /** The number is read-only without this. */
  onChange?: (phone: string) => void;
  onSubmit?: () => void;
  placeholder: string;
}

/** Has no length limit, because a pasted number may contain blanks and the country code. */
export function PhoneField({ onSubmit, ...field }: PhoneFieldProps) {
  return (
    <FormField
      {...field}
      autoFocus={field.onChange !== undefined}
      onSubmitEditing={onSubmit}
      inputMode="numeric"
      autoComplete="tel-national"
    />
  );
}
