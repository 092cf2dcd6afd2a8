/*
 * Renders a single switch and leaves the logic to its store. The store reads the current value
 * when it is mounted, and the switch is bound to the store's `autoPowerOn` setting, so the page
 * holds no state of its own and sends no command.
 */
import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { strings } from '@orsel/i18n/strings';
import { SanitizerPowerUpStatePageStore } from './SanitizerPowerUpStatePageStore';

/** Sets whether a sanitizer turns on when its power supply returns. */
export class SanitizerPowerUpStatePage extends BaseComponent<
  SanitizerPowerUpStatePageStore,
  ScreenProps<'sanitizerPowerUpStatePage'>
> {
  constructor(props: ScreenProps<'sanitizerPowerUpStatePage'>) {
    // Each page instance gets a new store, so no value carries over from an earlier visit.
    super(props, new SanitizerPowerUpStatePageStore());
  }

  override render() {
    return (
      <Page>
        <CellGroup>
          <SettingSwitch
            title={strings('sanitizerPowerUpStatePage.powerUpAutoTurnOn')}
            setting={this.store.autoPowerOn}
          />
        </CellGroup>
      </Page>
    );
  }
}
