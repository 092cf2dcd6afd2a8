/*
 * Shows the daily cleaning period and, if the store allows it, the disinfections, with one save
 * button for both. The cards edit drafts that belong to the page store, and no edit reaches the
 * sanitizer before `save`. Until the saved times have been read, the button is disabled and the
 * cards have nothing to edit.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { PeriodCard } from '../hours/PeriodCard';
import { DisinfectionCard } from './DisinfectionCard';
import { SanitizerAutoCleanSettingPageStore } from './SanitizerAutoCleanSettingPageStore';

/** The cleaning hours of a sanitizer. With older firmware, this screen also contains the disinfections. */
@observer
export class SanitizerAutoCleanSettingPage extends BaseComponent<
  SanitizerAutoCleanSettingPageStore,
  ScreenProps<'sanitizerAutoCleanSettingPage'>
> {
  /**
   * The store needs the route parameters, because the device info in them decides whether the
   * disinfections appear here and which command saves the times.
   */
  constructor(props: ScreenProps<'sanitizerAutoCleanSettingPage'>) {
    super(props, new SanitizerAutoCleanSettingPageStore(props.params));
  }

  override render() {
    // `save` can be passed on without its store because `actionBound` binds it.
    const { cleaning, disinfections, canSetDisinfections, isLoaded, save } = this.store;
    const { fyjhDisplayName } = this.props.params;
    return (
      <Page
        footer={<Button title={strings('common.saveTxt')} disabled={!isLoaded} onPress={save} />}
      >
        <PeriodCard
          title={strings('sanitizerAutoCleanSettingPage.autoCleanTitle')}
          note={strings('sanitizerAutoCleanSettingPage.autoCleanSubtitle')}
          period={cleaning}
        />
        {canSetDisinfections && (
          <DisinfectionCard
            title={strings('sanitizerAutoCleanSettingPage.autoDisinfectTitle')}
            note={strings('sanitizerAutoCleanSettingPage.autoDisinfectSubtitle', {
              fyjhDisplayName,
            })}
            disinfections={disinfections}
          />
        )}
      </Page>
    );
  }
}
