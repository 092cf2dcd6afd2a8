/*
 * Serves two settings with one screen: the `type` in the route selects the texts and decides
 * whether the switch for the screen appears, while the store and its command are the same for
 * both. The switches and the period change only the store's draft, and the save button sends it as
 * a whole. Until the sanitizer has answered, the switches are disabled and there is no button.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import { SwitchCell } from '@components/SwitchCell';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { PeriodCard } from './PeriodCard';
import { SanitizerSleepModeSettingPageStore } from './SanitizerSleepModeSettingPageStore';

/** Texts by the `type` of the screen: 0 for do-not-disturb hours, 1 for hours with the screen off. */
const textKeys = [
  {
    header: 'sanitizerSleepModeSettingPage.headerTitle',
    switch: 'sanitizerSleepModeSettingPage.autoSleepModeTitle',
    period: 'sanitizerSleepModeSettingPage.sleepModeTimeTitle',
    note: 'sanitizerSleepModeSettingPage.sleepModeTitleTip',
  },
  {
    header: 'sanitizerSleepModeSettingPage.headerTitle2',
    switch: 'sanitizerSleepModeSettingPage.autoTurnOffScreenTitle',
    period: 'sanitizerSleepModeSettingPage.turnOffScreenTimeTitle',
    note: 'sanitizerSleepModeSettingPage.sleepModeTitleTip2',
  },
] as const;

/** Sets the daily do-not-disturb hours of a sanitizer, or the hours in which its screen is off. */
@observer
export class SanitizerSleepModeSettingPage extends BaseComponent<
  SanitizerSleepModeSettingPageStore,
  ScreenProps<'sanitizerSleepModeSettingPage'>
> {
  /**
   * Takes the title from the parameters alone, as a static method has no store to ask. `type` is
   * an index into `textKeys`, so it must be 0 or 1.
   */
  static navigationOptions({
    type,
  }: ParamsOf<'sanitizerSleepModeSettingPage'>): StackNavigationOptions {
    return { title: strings(textKeys[type].header) };
  }

  constructor(props: ScreenProps<'sanitizerSleepModeSettingPage'>) {
    // Uses the `props` argument because `this` isn't available before `super`. The store passes
    // this title to `submit`.
    const title = strings(textKeys[props.params.type].header);
    super(props, new SanitizerSleepModeSettingPageStore(title));
  }

  override render() {
    // The handlers of the store are bound, so they can be passed below without a wrapper.
    const { store } = this;
    const { type } = this.props.params;
    const { isLoaded, isAutomatic, isScreenOn } = store;
    // Follows the draft, so the subtitle changes with the switch and not only after saving.
    const screenState = isScreenOn ? 'screenOn' : 'screenOff';
    // With type 1 there is no switch for `isScreenOn`, but saving still sends the value that was
    // loaded.
    const saveButton = isLoaded && (
      <Button title={strings('common.saveTxt')} onPress={store.save} />
    );
    // Turning the automatic switch off hides the period but doesn't clear it. Turning it on again
    // brings the same hours back, and saving while it is off still sends them.
    return (
      <Page footer={saveButton}>
        <CellGroup>
          {type === 0 && (
            // The user decides whether the screen stays on during the do-not-disturb hours.
            <SwitchCell
              title={strings('sanitizerSleepModeSettingPage.screenTitle')}
              subTitle={strings(`sanitizerSleepModeSettingPage.${screenState}`)}
              value={isScreenOn}
              disabled={!isLoaded}
              onValueChange={store.switchScreen}
            />
          )}
          <SwitchCell
            title={strings(textKeys[type].switch)}
            value={isAutomatic}
            disabled={!isLoaded}
            onValueChange={store.switchAutomatic}
          />
        </CellGroup>
        {isAutomatic && (
          <PeriodCard
            title={strings(textKeys[type].period)}
            note={strings(textKeys[type].note)}
            period={store.period}
          />
        )}
      </Page>
    );
  }
}
