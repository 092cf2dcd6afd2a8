import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { InformationRow } from './informationRows';
import { SanitizerInfoPageStore } from './SanitizerInfoPageStore';

/** Information about a sanitizer. The user can also rename, update and delete it here. */
@observer
export class SanitizerInfoPage extends BaseComponent<
  SanitizerInfoPageStore,
  ScreenProps<'sanitizerInfo'>
> {
  constructor(props: ScreenProps<'sanitizerInfo'>) {
    super(props, new SanitizerInfoPageStore(props.params));
  }

  private readonly renderRow = (row: InformationRow) => {
    const { title, value, action } = row;
    // Rows without a value do nothing, except that the user can add a missing name.
    const isPressable = action === 'rename' || (action && value);
    const isProductManual = title === strings('sanitizerInfoPage.productManualURLItemTitle');
    return (
      <NormalTextCell
        key={title}
        title={title}
        content={isProductManual ? undefined : value}
        contentColor={action === 'upgrade' ? COLOR.COLOR_DA1111 : undefined}
        showEntryIcon={action === 'rename' || action === 'upgrade' || isProductManual}
        onClick={isPressable ? () => this.store.handlePress(row) : undefined}
      />
    );
  };

  override render() {
    const { rows, deleteDevice } = this.store;
    const title = strings('sanitizerInfoPage.deleteDeviceButtonTitle');
    return (
      <Page footer={<Button kind="danger" title={title} onPress={deleteDevice} />}>
        <CellGroup>{rows.map(this.renderRow)}</CellGroup>
      </Page>
    );
  }
}
