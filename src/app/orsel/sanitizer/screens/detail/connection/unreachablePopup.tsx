import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet } from 'react-native';

/** Shows what may help if a sanitizer is unreachable. Resolves to true if the user wants to try again. */
export const confirmRetry = (page: BaseComponent, hasAccessory: boolean): Promise<boolean> =>
  confirm(page, {
    ...unreachablePopup(hasAccessory),
    canBtnTxt: strings('sanitizerDeviceDetailPage.connectFailDialogLaterBtn'),
    confirmBtnTxt: strings('sanitizerDeviceDetailPage.connectFailDialogTryBtn'),
  });

/** The content of the popup of `confirmRetry`, for use with other buttons. */
export function unreachablePopup(hasAccessory: boolean): WarnPopupOptions {
  const advice = hasAccessory
    ? strings('sanitizerDeviceDetailPage.connectFailDialogContent1')
    : strings('sanitizerDeviceDetailPage.connectFailDialogContent');
  return {
    headerTitle: strings('sanitizerDeviceDetailPage.connectFailDialogTitle'),
    // The advice is a list, but the popup centers texts that are passed as `content`.
    contentView: () => (
      <Text style={[textStyles.body, styles.advice]}>{advice.replace(/\n +/g, '\n')}</Text>
    ),
  };
}

const styles = StyleSheet.create({ advice: { alignSelf: 'stretch' } });
