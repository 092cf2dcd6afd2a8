/*
 * Holds the invoice form's values and checks on confirmation that the required ones are present.
 * The inputs change the text fields one by one, while the optional details arrive as one object
 * from the page that edits them. Either way, confirming ends in a message to the user.
 */
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { actionBound, observable, observableRef } from 'mobx';
import type { MoreInfo } from './moreInfo';

/**
 * The order decides which message appears first: if tax number and email are both empty, only the
 * one for the tax number is shown.
 */
const requiredFields = [
  ['companyName', '请输入公司名称'],
  ['companyTaxNumber', '请输入公司税号'],
  ['emailAddress', '请输入电子邮箱'],
] as const;

type Field = (typeof requiredFields)[number][0];

export class InvoiceInfoPageStore extends BasePageStore {
  readonly name = 'InvoiceInfoPageStore';
  /** 0: company, 1: person or other organization. */
  @observable accessor invoiceTitleType = 0;
  @observable accessor companyName = '';
  @observable accessor companyTaxNumber = '';
  @observable accessor emailAddress = '';
  @observableRef accessor moreInfo: MoreInfo = {};

  /** Says how many of the optional details are filled in. */
  get tipInfoText(): string {
    // Counts keys, not texts, so empty fields must be left out of `moreInfo` before it is stored.
    const { length } = Object.keys(this.moreInfo);
    return length === 0 ? '填写备注、地址等非必填项' : `共5项 已填写${length}项`;
  }

  @actionBound changeInvoiceTitleType(type: number) {
    this.invoiceTitleType = type;
  }

  @actionBound change(field: Field, text: string) {
    this[field] = text;
  }

  @actionBound updateInvoiceInfo(moreInfo: MoreInfo) {
    this.moreInfo = moreInfo;
  }

  @actionBound confirmInvoiceInfo() {
    // The fallback to an empty array leaves `errorMessage` undefined when no field is empty.
    const [, errorMessage] = requiredFields.find(([field]) => this[field] === '') ?? [];
    if (errorMessage) {
      this.pageView.showHUDMessage(errorMessage);
    } else {
      // The cloud doesn't accept requests for invoices.
      this.pageView.showWarnPopup({
        headerTitle: '提示',
        content: '暂不支持在应用内申请电子发票，请联系客服。',
        confirmBtnTxt: '知道了',
      });
    }
  }
}
