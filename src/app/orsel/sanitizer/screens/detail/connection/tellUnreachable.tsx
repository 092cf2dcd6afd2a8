import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet } from 'react-native';

/** Says what may help when a sanitizer can't be reached, and offers another try. */
export function tellUnreachable(
  page: BaseComponent,
  hasAccessory: boolean,
  retry: () => unknown,
): void {
  page.showWarnPopup({
    ...adviceFor(hasAccessory),
    canBtnTxt: strings('sanitizerDeviceDetailPage.connectFailDialogLaterBtn'),
    confirmBtnTxt: strings('sanitizerDeviceDetailPage.connectFailDialogTryBtn'),
    confirmBtnOnPress: retry,
  });
}

/** The same for a pop-up with other buttons. */
export function adviceFor(hasAccessory: boolean): WarnPopupOptions {
  const advice = hasAccessory
    ? strings('sanitizerDeviceDetailPage.connectFailDialogContent1')
    : strings('sanitizerDeviceDetailPage.connectFailDialogContent');
  return {
    headerTitle: strings('sanitizerDeviceDetailPage.connectFailDialogTitle'),
    // Its points are read one by one: they begin at the left.
    contentView: () => (
      <Text style={[textStyles.body, styles.advice]}>{advice.replace(/\n +/g, '\n')}</Text>
    ),
  };
}

const styles = StyleSheet.create({ advice: { alignSelf: 'stretch' } });
