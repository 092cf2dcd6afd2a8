import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet } from 'react-native';

/** Says what may help when a sanitizer can't be reached, and whether the user wants another try. */
export const confirmRetry = (page: BaseComponent, hasAccessory: boolean): Promise<boolean> =>
  confirm(page, {
    ...unreachablePopup(hasAccessory),
    canBtnTxt: strings('sanitizerDeviceDetailPage.connectFailDialogLaterBtn'),
    confirmBtnTxt: strings('sanitizerDeviceDetailPage.connectFailDialogTryBtn'),
  });

/** The same for a pop-up with other buttons. */
export function unreachablePopup(hasAccessory: boolean): WarnPopupOptions {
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
