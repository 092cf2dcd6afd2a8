/*
 * Lets the user fill in who an invoice is for and where to send it. The text lives in the store:
 * each input writes its field through `store.change`, and the observer renders the new value.
 * Optional details are edited on a second page, which gets the current details and a callback that
 * puts the result back into this store. The footer button leaves the check of the fields to
 * `confirmInvoiceInfo`.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { InputRow } from './InputRow';
import { InvoiceInfoPageStore } from './InvoiceInfoPageStore';

/**
 * The values are what `invoiceTitleType` holds in the store, so 0 has to stay the company and 1
 * the person or other organization.
 */
const kinds = [
  { value: 0, title: '企业单位' },
  { value: 1, title: '个人/非企业单位' },
];

/** Form to request an electronic invoice. */
@observer
export class InvoiceInfoPage extends BaseComponent<InvoiceInfoPageStore> {
  constructor(props: ScreenProps<'invoiceInfoPage'>) {
    super(props, new InvoiceInfoPageStore());
  }

  /**
   * An arrow property keeps `this` when the cell calls it as a plain function.
   */
  private readonly openMoreInfo = () => {
    // `updateInvoiceInfo` is a bound action, so it still changes this store when the other page
    // calls it without a receiver.
    const { moreInfo, updateInvoiceInfo } = this.store;
    this.navigate('invoiceMoreInfoPage', { moreInfo, getMoreInfo: updateInvoiceInfo });
  };

  override render() {
    // `store` is a local constant so that the inline `onChange` callbacks can use it without going
    // through `this`.
    const { store } = this;
    return (
      <Page footer={<Button title="提交" onPress={store.confirmInvoiceInfo} />}>
        <OptionGroup
          title="抬头类型"
          note="（目前仅支持开普票,暂不支持专票）"
          options={kinds}
          selected={store.invoiceTitleType}
          onSelect={store.changeInvoiceTitleType}
        />
        <CellGroup title="发票详情">
          <InputRow
            label="公司名称"
            placeholder="请输入公司名称"
            value={store.companyName}
            onChange={(text) => store.change('companyName', text)}
          >
            <Touchable
              // Not implemented: the app has no list of companies from earlier invoices.
              label="历史开票公司"
              onPress={() => this.showHUDMessage('弹出历史开票公司')}
            >
              <Icon name="checkCircle" color={COLOR.COLOR_2550F7} />
            </Touchable>
          </InputRow>
          <InputRow
            label="公司税号"
            placeholder="请输入纳税人识别号"
            value={store.companyTaxNumber}
            onChange={(text) => store.change('companyTaxNumber', text)}
          />
          <NormalTextCell
            title="更多内容"
            content={store.tipInfoText}
            showEntryIcon
            onClick={this.openMoreInfo}
          />
        </CellGroup>
        <CellGroup title="接收方式">
          <InputRow
            label="电子邮箱"
            placeholder="请输入电子邮箱"
            inputMode="email"
            value={store.emailAddress}
            onChange={(text) => store.change('emailAddress', text)}
          />
        </CellGroup>
      </Page>
    );
  }
}
