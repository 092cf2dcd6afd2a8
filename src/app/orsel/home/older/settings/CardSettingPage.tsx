import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { CancellationSheet } from './CancellationSheet';
import { CardSettingPageStore } from './CardSettingPageStore';

/** Lets the user sign out or delete the account. */
export class CardSettingPage extends BaseComponent<CardSettingPageStore> {
  constructor(props: ScreenProps) {
    super(props, new CardSettingPageStore());
  }

  /** Shows a sheet, which `hiddenActionSheetPopup` hides again. */
  private readonly showAccountCancellationView = () =>
    this.overlays.actionSheetView.show(
      <CancellationSheet
        onClose={this.hiddenActionSheetPopup}
        onConfirm={this.store.confirmDeletion}
      />,
      this.hiddenActionSheetPopup,
    );

  override render() {
    return (
      <Page footer={<Button kind="quiet" title="退出登录" onPress={this.store.logout} />}>
        <CellGroup title="账号管理">
          <NormalTextCell
            title="账号注销"
            content="（谨慎操作）"
            contentColor={COLOR.COLOR_DA1111}
            onClick={this.showAccountCancellationView}
          />
        </CellGroup>
      </Page>
    );
  }
}
