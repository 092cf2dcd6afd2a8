import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { Country } from '@orsel/framework/phonenumber/Country';
import { CountryList } from '@orsel/framework/phonenumber/CountryList';
import type { ScreenProps } from '@orsel/framework/routes';
import { PhoneAreaCodePageStore } from './PhoneAreaCodePageStore';

/** Lets the user select the country of a phone number. */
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
    return (
      <Page fill backgroundColor={COLOR.COLOR_WHITE}>
        <CountryList sections={sections} letters={letterArr} onSelect={this.selectCountry} />
      </Page>
    );
  }
}
