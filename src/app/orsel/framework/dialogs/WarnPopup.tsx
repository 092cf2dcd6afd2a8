import { CloseButton } from '@components/CloseButton';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { type DialogButtonOptions, dialogButtons } from './dialogButtons';

export interface WarnPopupOptions extends DialogButtonOptions {
  headerTitle?: string;
  subTitle?: string;
  /** An `Icon` of size 50. */
  warnIcon?: ReactNode;
  content?: string;
  contentView?: () => ReactNode;
  /** False to ignore the back key. */
  cancelable?: boolean;
  showCloseBtn?: boolean;
  /** Closes the popup after this number of milliseconds. */
  duration?: number;
}

export interface WarnPopupProps extends WarnPopupOptions {
  /** Closes the popup, then runs the handler of the pressed button. */
  close: (handler?: () => void) => void;
}

/** The general popup of the app, not only for warnings. */
export function WarnPopup({ close, ...options }: WarnPopupProps) {
  const { headerTitle, subTitle, warnIcon, content, contentView, showCloseBtn } = options;
  const [label, ...details] = [headerTitle, subTitle, content].filter(Boolean);
  const buttons = dialogButtons(options, close);
  const closeButton = showCloseBtn && (
    <CloseButton label={strings('common.closeTxt')} onPress={() => close()} />
  );

  return (
    <PopupCard label={label} details={details.join('. ')} corner={closeButton}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        {!!headerTitle && <Text style={[textStyles.title, styles.centered]}>{headerTitle}</Text>}
        {!!subTitle && <Text style={[textStyles.title, styles.subTitle]}>{subTitle}</Text>}
        {warnIcon}
        {!!content && <Text style={[textStyles.body, styles.centered]}>{content}</Text>}
        {contentView?.()}
      </ScrollView>
      {buttons.length > 0 && <PopupButtons buttons={buttons} />}
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0 },
  content: { alignItems: 'center', paddingHorizontal: 20, paddingVertical: 24, gap: 12 },
  // Breaks long words in browsers.
  centered: { maxWidth: '100%', textAlign: 'center' },
  subTitle: { textAlign: 'center', color: COLOR.COLOR_2550F7 },
});
