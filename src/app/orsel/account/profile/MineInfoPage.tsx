/*
 * Shows the signed-in user's avatar and name as rows that lead to editing, above a quiet footer
 * button for the notification settings. Rows and button share the store created in the
 * constructor, and openNotifyView can be passed as a bare callback because actionBound ties it to
 * that store.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { MineInfoPageStore } from './MineInfoPageStore';
import { ProfileRows } from './ProfileRows';

/** The profile of the signed-in user. */
export class MineInfoPage extends BaseComponent<MineInfoPageStore> {
  constructor(props: ScreenProps) {
    super(props, new MineInfoPageStore());
  }

  override render() {
    return (
      <Page
        footer={
          <Button
            kind="quiet"
            title={strings('mineInfoPage.notifyManageTxt')}
            onPress={this.store.openNotifyView}
          />
        }
      >
        <ProfileRows store={this.store} />
      </Page>
    );
  }
}
