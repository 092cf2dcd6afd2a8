/*
 * Drives the two steps of changing a phone number; isOriginalPhoneNumber tells which step an
 * instance serves. The first requests a code for the account's current number and checks it, and
 * success replaces the screen with the one for the second. There a code is requested for the new
 * number and submitted together with that number. Requests hand the store itself to
 * AccountController, and the answers arrive in the handlers below, keyed by DomainType. A code has
 * to be requested before it is checked or submitted, because the secretCode from that answer goes
 * back with it.
 */
import { AccountController } from '@orsel/cloud/account/AccountController';
import type { SmsCode } from '@orsel/cloud/api/answers/account';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { ZH } from '@orsel/i18n/ZH';
import { actionBound, observable, observableRef } from 'mobx';
import { type Country, defaultCountry } from '../country/Country';
import { SmsCountdown } from '../signin/SmsCountdown';

/** First the user proves that the current number is theirs, then the new one. */
export class ChangePhoneNumberPageStore extends BasePageStore {
  readonly name = 'ChangePhoneNumberPageStore';

  /** The new number. */
  @observable accessor phone = '';
  /**
   * Bound to the input field, but also overwritten whenever a new code has been requested.
   */
  @observable accessor verifyCode = '';
  @observableRef accessor selectCountry: Country = defaultCountry();
  readonly countdown = new SmsCountdown((milliseconds, work) => this.every(milliseconds, work));
  /** Came with the last code and goes back with what the user types. */
  private secretCode = '';

  protected override results = {
    [DomainType.ACCOUNT_CHANGE_PHONENUMBER_GET_CODE]: ({ data }: { data?: Partial<SmsCode> }) => {
      this.pageView.showHUDMessage(ZH.LOGIN_PAGE_VERIFY_SEND_SUCCESS);
      // An answer without a code empties the field, so that an entry for an earlier SMS isn't sent
      // with the new secretCode.
      this.verifyCode = data?.code ?? '';
      this.secretCode = data?.secretCode ?? '';
      this.countdown.start();
    },
    // Replaces the screen instead of covering it, so the finished first step is no longer in the
    // history and goBack after the change leaves the whole flow.
    [DomainType.ACCOUNT_CHANGE_PHONENUMBER_CHECK_CODE]: () =>
      this.pageView.replace('confirmChangePhoneNumber', { isOriginalPhoneNumber: false }),
    [DomainType.ACCOUNT_CHANGE_PHONENUMBER]: () => {
      this.pageView.showHUDMessage('修改成功');
      this.pageView.goBack();
    },
  };

  protected override failures = {
    // filter(Boolean) drops an empty or absent displayMessage, so the toast then shows the general
    // text alone, without a blank line above it.
    [DomainType.ACCOUNT_CHANGE_PHONENUMBER]: ({ displayMessage }: BaseException) =>
      this.pageView.showHUDMessage([displayMessage, '修改失败'].filter(Boolean).join('\n')),
  };

  constructor(readonly isOriginalPhoneNumber: boolean) {
    super();
  }

  override componentWillMount() {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, (country: Country | null) => {
      // A null country keeps the current selection, so selectCountry.tel can be read without a
      // check.
      this.selectCountry = country ?? this.selectCountry;
    });
  }

  get account() {
    return Config.getInstance().getAccount();
  }

  get verifyText() {
    return this.countdown.caption(ZH.LOGIN_PAGE_VERIFY_TXT, '秒');
  }

  @actionBound changePhone(phone: string) {
    this.phone = phone;
  }

  @actionBound changeCode(verifyCode: string) {
    this.verifyCode = verifyCode;
  }

  @actionBound getVerifyCode() {
    const { account, phone, isOriginalPhoneNumber } = this;
    // The first step sends the code to the account's own number and ignores phone, which is still
    // empty then unless something was typed.
    const number = isOriginalPhoneNumber ? account : phone;
    if (!isOriginalPhoneNumber && phone === account) {
      this.pageView.showHUDMessage('请输入不同的手机号');
    } else if (!number) {
      this.pageView.showHUDMessage(ZH.UPDATE_PHONENUMBER_PAGE_PLEASE_INPUT_PHONE);
    } else {
      this.pageView.showHUDLoading();
      AccountController.getInstance().getChangePhoneNumberVerifyCode(
        this,
        number,
        this.selectCountry.tel,
      );
    }
  }

  @actionBound checkVerifyCode() {
    this.pageView.showHUDLoading();
    AccountController.getInstance().checkChangePhoneNumberVerifyCode(
      this,
      this.account,
      this.selectCountry.tel,
      this.verifyCode,
      this.secretCode,
    );
  }

  @actionBound confirmChangePhoneNumber() {
    const { account, phone, verifyCode } = this;
    // The input may have changed since the code was requested, so the new number is compared with
    // the account again before it is submitted.
    if (!phone || phone === account) {
      this.pageView.showHUDMessage(ZH.LOGIN_PAGE_PLEASE_INPUT_RIGHT_PHONE);
    } else if (!verifyCode) {
      this.pageView.showHUDMessage(ZH.LOGIN_PAGE_PLEASE_INPUT_VERIFY_CODE);
    } else {
      this.pageView.showHUDLoading();
      AccountController.getInstance().changePhoneNumber(
        this,
        phone,
        this.selectCountry.tel,
        verifyCode,
        this.secretCode,
      );
    }
  }
}
