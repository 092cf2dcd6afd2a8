import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import type { Country } from './Country';
import { CountryList } from './CountryList';
import { PhoneAreaCodePageStore } from './PhoneAreaCodePageStore';

/** Where the user picks the country that goes with a phone number. */
export class PhoneAreaCodePage extends BaseComponent<PhoneAreaCodePageStore> {
  constructor(props: ScreenProps) {
    super(props, new PhoneAreaCodePageStore());
  }

  private readonly selectCountry = (country: Country) => {
    this.store.sendData(country);
    this.goBack();
  };

  override render() {
    const { sections, letterArr } = this.store;
    return <CountryList sections={sections} letters={letterArr} onSelect={this.selectCountry} />;
  }
}
