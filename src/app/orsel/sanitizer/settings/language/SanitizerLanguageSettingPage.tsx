/*
 * Lists the languages from the route parameters and marks the one that the store gives as
 * selected. A press on an option only picks it in the store, and the header button then calls
 * `save` to send it. The list also gets the pending state of the language setting.
 */
import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { SanitizerLanguageSettingPageStore } from './SanitizerLanguageSettingPageStore';

/** Sets the language of a sanitizer's voice and screen. */
@observer
export class SanitizerLanguageSettingPage extends BaseComponent<
  SanitizerLanguageSettingPageStore,
  ScreenProps<'sanitizerLanguageSettingPage'>
> {
  constructor(props: ScreenProps<'sanitizerLanguageSettingPage'>) {
    super(props, new SanitizerLanguageSettingPageStore(props.params));
  }

  protected override header() {
    const title = strings('sanitizerLanguageSettingPage.confirmButtonTitle');
    // `this.store` is read when the button is drawn, not when this method runs.
    return { headerRight: () => <HeaderButton title={title} onPress={this.store.save} /> };
  }

  override render() {
    const { selected, language, pick } = this.store;
    const { languageList } = this.props.params;
    // The options use `Code` as their value, so `selected` and `pick` work with codes and `Desc`
    // is only for display.
    return (
      <Page>
        <OptionGroup
          options={languageList.map(({ Code: value, Desc: title }) => ({ value, title }))}
          selected={selected}
          pending={language.isPending}
          onSelect={pick}
        />
      </Page>
    );
  }
}
