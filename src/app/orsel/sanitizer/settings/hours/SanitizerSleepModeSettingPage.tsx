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

/** By the `type` of the screen: on one base the sanitizer disturbs nobody, on the other it is dark. */
const words = [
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

/** The hours of each day in which a sanitizer disturbs nobody. */
@observer
export class SanitizerSleepModeSettingPage extends BaseComponent<
  SanitizerSleepModeSettingPageStore,
  ScreenProps<'sanitizerSleepModeSettingPage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({
    type,
  }: ParamsOf<'sanitizerSleepModeSettingPage'>): StackNavigationOptions {
    return { title: strings(words[type].header) };
  }

  constructor(props: ScreenProps<'sanitizerSleepModeSettingPage'>) {
    const title = strings(words[props.params.type].header);
    super(props, new SanitizerSleepModeSettingPageStore(title));
  }

  override render() {
    const { store } = this;
    const { type } = this.props.params;
    const { isLoaded, isAutomatic, isScreenOn } = store;
    const screen = isScreenOn ? 'screenOn' : 'screenOff';
    const saving = isLoaded && <Button title={strings('common.saveTxt')} onPress={store.save} />;
    return (
      <Page footer={saving}>
        <CellGroup>
          {type === 0 && (
            <SwitchCell
              title={strings('sanitizerSleepModeSettingPage.screenTitle')}
              subTitle={strings(`sanitizerSleepModeSettingPage.${screen}`)}
              value={isScreenOn}
              disabled={!isLoaded}
              onValueChange={store.switchScreen}
            />
          )}
          <SwitchCell
            title={strings(words[type].switch)}
            value={isAutomatic}
            disabled={!isLoaded}
            onValueChange={store.switchAutomatic}
          />
        </CellGroup>
        {isAutomatic && (
          <PeriodCard
            title={strings(words[type].period)}
            note={strings(words[type].note)}
            period={store.period}
          />
        )}
      </Page>
    );
  }
}
