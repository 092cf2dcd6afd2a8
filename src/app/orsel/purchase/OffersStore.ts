import type { Loadable } from '@orsel/framework/Loadable';
import type { ParamsOf } from '@orsel/framework/routes';
import { actionBound, observable } from 'mobx';
import { StoreWithRequiredParams } from './StoreWithRequiredParams';

/** Base for screens on which the user selects and orders an offer. */
export abstract class OffersStore<Offer> extends StoreWithRequiredParams {
  abstract readonly merchs: Loadable<readonly Offer[]>;
  /** Index of the selected offer, or -1. */
  @observable accessor selectPosition = 0;

  protected override load() {
    this.merchs.load();
  }

  get selected(): Offer | undefined {
    return this.merchs.value?.[this.selectPosition];
  }

  @actionBound select(position: number) {
    this.selectPosition = position;
  }

  /** Does nothing if the user has left, because they can find the order in the history. */
  protected openPaymentPage(order: ParamsOf<'paymentPage'>): void {
    if (!this.hasUserLeft) {
      this.pageView.replace('paymentPage', order);
    }
  }
}
