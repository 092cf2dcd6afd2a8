import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/chrome/HeaderButton';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { SanitizerLanguageSettingPageStore } from './SanitizerLanguageSettingPageStore';

/** In which language a sanitizer speaks and writes. */
@observer
export class SanitizerLanguageSettingPage extends BaseComponent<
  SanitizerLanguageSettingPageStore,
  ScreenProps<'sanitizerLanguageSettingPage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({
    save,
  }: ParamsOf<'sanitizerLanguageSettingPage'>): StackNavigationOptions {
    const title = strings('sanitizerLanguageSettingPage.confirmButtonTitle');
    return { headerRight: () => <HeaderButton title={title} onPress={save} /> };
  }

  constructor(props: ScreenProps<'sanitizerLanguageSettingPage'>) {
    super(props, new SanitizerLanguageSettingPageStore(props.params));
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.props.navigation.setParams({ save: this.store.save });
  }

  override render() {
    const { selected, language, pick } = this.store;
    const { languageList } = this.props.params;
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
