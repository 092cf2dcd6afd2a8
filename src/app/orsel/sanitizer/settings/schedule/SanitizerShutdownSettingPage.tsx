import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { onceText, timeText, weekText } from './describeTask';
import { RowWithControl } from './RowWithControl';
import { SanitizerShutdownSettingPageStore } from './SanitizerShutdownSettingPageStore';

const titles = {
  on: 'sanitizerShutdownSettingPage.powerOnTimeTitle',
  off: 'sanitizerShutdownSettingPage.powerOffTimeTitle',
} as const;

/** Adds or edits a scheduled task, which turns the sanitizer on, off, or both. */
@observer
export class SanitizerShutdownSettingPage extends BaseComponent<
  SanitizerShutdownSettingPageStore,
  ScreenProps<'sanitizerShutdownSettingPage'>
> {
  constructor(props: ScreenProps<'sanitizerShutdownSettingPage'>) {
    super(props, new SanitizerShutdownSettingPageStore(props.params));
  }

  protected override header() {
    const title = strings('common.saveTxt');
    return { headerRight: () => <HeaderButton title={title} onPress={this.store.save} /> };
  }

  private renderTime(powerAction: 'on' | 'off') {
    const { draft, pickTime } = this.store;
    const minute = draft[powerAction];
    const row = { title: strings(titles[powerAction]), onClick: () => pickTime(powerAction) };
    return minute === undefined ? (
      <NormalTextCell
        {...row}
        content={strings('sanitizerShutdownSettingPage.notSettingTitle')}
        showEntryIcon
      />
    ) : (
      <RowWithControl {...row} content={timeText(minute)}>
        <Touchable
          style={styles.removeButton}
          onPress={() => this.store.change({ [powerAction]: undefined })}
        >
          <Text style={[textStyles.body, styles.removeText]}>
            {strings('sanitizerShutdownSettingPage.removeButtonTitle')}
          </Text>
        </Touchable>
      </RowWithControl>
    );
  }

  override render() {
    const { store } = this;
    const { week } = store.draft;
    const deleteButton = store.task && (
      <Button kind="danger" title={strings('common.deleteTxt')} onPress={store.delete} />
    );
    return (
      <Page footer={deleteButton}>
        <CellGroup>
          <NormalTextCell
            title={strings('sanitizerShutdownSettingPage.repeatTitle')}
            content={week.some(Boolean) ? weekText(week) : onceText()}
            showEntryIcon
            onClick={store.pickDays}
          />
          {this.renderTime('on')}
          {this.renderTime('off')}
        </CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  // Aligns the text with the other rows.
  removeButton: { alignItems: 'flex-end' },
  removeText: { color: COLOR.COLOR_2550F7 },
});
