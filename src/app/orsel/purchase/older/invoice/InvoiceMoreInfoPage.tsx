/*
 * Edits the optional invoice details on a copy that belongs to this page's store, so leaving
 * without confirming changes nothing for the caller. All five inputs go through `renderField`,
 * which ties a field name to its value, its length limit and its change handler. Since a limit can
 * depend on another field, each edit renders the form with limits computed afresh. The footer
 * button hands the result to the caller and goes back.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { observer } from 'mobx-react';
import type { ComponentProps } from 'react';
import { InputRow } from './InputRow';
import { InvoiceMoreInfoPageStore, type MoreInfoParams } from './InvoiceMoreInfoPageStore';
import { getMaxLength, MAX_LINE_LENGTH, MAX_REMARK_LENGTH, type MoreInfoField } from './moreInfo';

/**
 * Declaration merging adds the route's parameters to the shared `RouteParams`, which lets
 * `navigate` and `ScreenProps` check them by route name.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    invoiceMoreInfoPage: MoreInfoParams;
  }
}

/**
 * Leaves out `value`, `maxLength` and `onChange`, because `renderField` derives these from the
 * field name.
 */
type InputProps = Pick<ComponentProps<typeof InputRow>, 'label' | 'placeholder' | 'counterMaximum'>;

/** Form for the optional details of an invoice. */
@observer
export class InvoiceMoreInfoPage extends BaseComponent<
  InvoiceMoreInfoPageStore,
  ScreenProps<'invoiceMoreInfoPage'>
> {
  constructor(props: ScreenProps<'invoiceMoreInfoPage'>) {
    super(props, new InvoiceMoreInfoPageStore(props.params));
  }

  override render() {
    return (
      <Page footer={<Button title={inChinese.confirm} onPress={this.store.confirmButtonClick} />}>
        <CellGroup>
          {this.renderField('companyAddress', {
            label: '公司地址',
            placeholder: '填写公司地址',
            counterMaximum: MAX_LINE_LENGTH,
          })}
          {this.renderField('companyPhoneNumber', {
            label: '公司电话',
            placeholder: '请输入公司电话',
          })}
        </CellGroup>
        <CellGroup>
          {this.renderField('companyOpeningBank', {
            label: '公司开户行',
            placeholder: '填写公司开户行',
            counterMaximum: MAX_LINE_LENGTH,
          })}
          {this.renderField('companyOpeningBankNumber', {
            label: '开户行账号',
            placeholder: '请输入开户行账号',
          })}
        </CellGroup>
        <CellGroup note="该内容将会打印在发票上">
          {this.renderField('tipText', {
            label: '备注',
            placeholder: '按企业报销要求填写',
            counterMaximum: MAX_REMARK_LENGTH,
          })}
        </CellGroup>
      </Page>
    );
  }

  /**
   * The counter and the real limit can differ: with 40 characters in the address, the phone number
   * may have 49 - 40 = 9. The address counter still shows 49 as its maximum.
   */
  private renderField(name: MoreInfoField, inputProps: InputProps) {
    const { store } = this;
    return (
      <InputRow
        {...inputProps}
        value={store.info[name] ?? ''}
        // Lower than `counterMaximum` if another field on the same line of the invoice has text.
        maxLength={getMaxLength(name, store.info)}
        onChange={(text) => store.change(name, text)}
      />
    );
  }
}
