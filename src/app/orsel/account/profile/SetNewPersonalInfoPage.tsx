/*
 * Offers the shared avatar and name rows to a new user, with a footer button that closes the
 * screen. The button only goes back and submits nothing, since the rows open screens of their own
 * for editing; a user may therefore finish without changing anything.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { ProfileRows } from './ProfileRows';
import { SetNewPersonalInfoPageStore } from './SetNewPersonalInfoPageStore';

/** Lets a new user set their avatar and name. */
export class SetNewPersonalInfoPage extends BaseComponent<SetNewPersonalInfoPageStore> {
  constructor(props: ScreenProps) {
    super(props, new SetNewPersonalInfoPageStore());
  }

  override render() {
    return (
      <Page footer={<Button title={strings('common.completeTxt')} onPress={() => this.goBack()} />}>
        <ProfileRows store={this.store} />
      </Page>
    );
  }
}
