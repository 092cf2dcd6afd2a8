/*
 * Shows the switch for the daily disinfections and, while it is on, the card with their times and
 * a save button. The two take separate paths: the switch setting sends its own command, whereas
 * the card edits a draft that waits for `save`. Both belong to the page store, which fills them
 * after mounting.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { DisinfectionCard } from './DisinfectionCard';
import { SanitizerAutoDisinfectSettingPageStore } from './SanitizerAutoDisinfectSettingPageStore';

/** Turns the daily disinfections on and off, and sets their times. */
@observer
export class SanitizerAutoDisinfectSettingPage extends BaseComponent<
  SanitizerAutoDisinfectSettingPageStore,
  ScreenProps<'sanitizerAutoDisinfectSettingPage'>
> {
  constructor(props: ScreenProps<'sanitizerAutoDisinfectSettingPage'>) {
    super(props, new SanitizerAutoDisinfectSettingPageStore());
  }

  override render() {
    const { autoDisinfection, disinfections, save } = this.store;
    const { fyjhDisplayName } = this.props.params;
    // Shared by the plain cell and the switch, which take each other's place. The plain cell
    // appears while the state is unknown, be it before the answer or because the sanitizer has no
    // such switch.
    const texts = {
      title: strings('sanitizerAutoCleanSettingPage.autoDisinfectTitle'),
      subTitle: strings('sanitizerAutoCleanSettingPage.autoDisinfectSubtitle', { fyjhDisplayName }),
    };
    // The button is only for the times, because the switch applies immediately.
    const saveButton = autoDisinfection.value && (
      <Button title={strings('common.saveTxt')} onPress={save} />
    );
    // The value has three states: undefined shows only the texts, false shows the switch alone,
    // and true adds the times and the button.
    return (
      <Page footer={saveButton}>
        <CellGroup>
          {autoDisinfection.value === undefined ? (
            <NormalTextCell {...texts} />
          ) : (
            <SettingSwitch {...texts} setting={autoDisinfection} />
          )}
        </CellGroup>
        {autoDisinfection.value && <DisinfectionCard disinfections={disinfections} />}
      </Page>
    );
  }
}
