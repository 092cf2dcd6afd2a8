import { FieldGroup } from '@components/FieldGroup';
import { PhoneField } from '@components/PhoneField';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { CountryRow } from './CountryRow';
import type { PhoneNumber } from './PhoneNumber';

interface PhoneNumberFormProps {
  number: PhoneNumber;
  countryLabel: string;
  placeholder: string;
  /** Should open the country picker (route "phoneAreCode"). */
  onCountryPress: () => void;
  onSubmit?: () => void;
  title?: string;
  note?: string;
  children?: ReactNode;
}

/** The phone number of a person to share a device with. */
export const PhoneNumberForm = observer(function PhoneNumberForm(props: PhoneNumberFormProps) {
  const { number, countryLabel, placeholder, onCountryPress, onSubmit, children } = props;
  const { title, note } = props;
  return (
    <FieldGroup title={title} note={note}>
      <CountryRow label={countryLabel} country={number.country} onPress={onCountryPress} />
      <PhoneField
        value={number.digits}
        onChange={number.change}
        onSubmit={onSubmit}
        placeholder={placeholder}
      />
      {children}
    </FieldGroup>
  );
});
