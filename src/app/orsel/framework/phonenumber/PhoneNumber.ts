import { EventType } from '@orsel/foundation/constants/EventType';
import { validatePhoneNumber } from '@orsel/foundation/utils/StringUtils';
import { actionBound, observable, observableRef } from 'mobx';
import type { StoreCore } from '../StoreCore';
import { type Country, china, defaultCountry } from './Country';

/** Somebody's phone number, typed by another user; the country comes from its own screen. */
export class PhoneNumber {
  @observable accessor digits = '';
  @observableRef accessor country: Country;

  constructor(store: StoreCore, country = defaultCountry()) {
    this.country = country;
    store.addListener(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, (chosen) => {
      this.country = chosen ?? this.country;
    });
  }

  @actionBound change(digits: string): void {
    this.digits = digits;
  }

  /** Frees the number of blanks around it, and says whether there can be such a number. */
  @actionBound check(): boolean {
    this.digits = this.digits.trim();
    return this.country.tel === china.tel
      ? validatePhoneNumber(this.digits)
      : /^\d+$/.test(this.digits);
  }
}
