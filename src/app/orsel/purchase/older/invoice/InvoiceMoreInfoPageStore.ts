/*
 * Keeps a draft of the optional invoice details and passes it to the caller only on confirmation.
 */
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { actionBound, observableRef } from 'mobx';
import { type MoreInfo, type MoreInfoField, omitEmptyFields } from './moreInfo';

export interface MoreInfoParams {
  moreInfo: MoreInfo;
  /** Called when the user confirms the form. */
  getMoreInfo?: (moreInfo: MoreInfo) => void;
}

export class InvoiceMoreInfoPageStore extends BasePageStore {
  readonly name = 'InvoiceMoreInfoPageStore';
  @observableRef accessor info: MoreInfo;

  constructor(private readonly params: MoreInfoParams) {
    super();
    this.info = params.moreInfo;
  }

  @actionBound change(name: MoreInfoField, text: string) {
    // Copies instead of assigning in place: only a new reference triggers a render, and the
    // caller's `moreInfo` stays untouched.
    this.info = { ...this.info, [name]: text };
  }

  @actionBound confirmButtonClick() {
    // Empty fields are dropped here because the caller counts the keys.
    this.params.getMoreInfo?.(omitEmptyFields(this.info));
    this.pageView.goBack();
  }
}
