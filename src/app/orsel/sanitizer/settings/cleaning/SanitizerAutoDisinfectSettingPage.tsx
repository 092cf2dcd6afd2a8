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

/** Whether and when a sanitizer disinfects the air by itself. */
@observer
export class SanitizerAutoDisinfectSettingPage extends BaseComponent<
  SanitizerAutoDisinfectSettingPageStore,
  ScreenProps<'sanitizerAutoDisinfectSettingPage'>
> {
  constructor(props: ScreenProps<'sanitizerAutoDisinfectSettingPage'>) {
    super(props, new SanitizerAutoDisinfectSettingPageStore());
  }

  override render() {
    const { isOn, disinfections, save } = this.store;
    const { fyjhDisplayName } = this.props.params;
    const words = {
      title: strings('sanitizerAutoCleanSettingPage.autoDisinfectTitle'),
      subTitle: strings('sanitizerAutoCleanSettingPage.autoDisinfectSubtitle', { fyjhDisplayName }),
    };
    const saving = isOn.value && <Button title={strings('common.saveTxt')} onPress={save} />;
    return (
      <Page footer={saving}>
        <CellGroup>
          {isOn.value === undefined ? (
            <NormalTextCell {...words} />
          ) : (
            <SettingSwitch {...words} setting={isOn} />
          )}
        </CellGroup>
        {isOn.value && <DisinfectionCard disinfections={disinfections} />}
      </Page>
    );
  }
}
