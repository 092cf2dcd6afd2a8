import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { Country } from '@orsel/framework/phonenumber/Country';
import { countrySections } from '@orsel/framework/phonenumber/countrySections';

export class PhoneAreaCodePageStore extends BasePageStore {
  readonly name = 'PhoneAreaCodePageStore';
  readonly sections = countrySections();
  readonly letterArr = this.sections.map(({ title }) => title);

  override componentWillMount() {
    // Before the user accepts the terms, the app isn't allowed to observe the network.
    super.componentWillMount({ requireNetInfo: false });
  }

  /** Emits the selected country, which updates all open screens that have a phone number field. */
  sendData(country: Country) {
    AppEventBus.emit(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, country);
  }
}
