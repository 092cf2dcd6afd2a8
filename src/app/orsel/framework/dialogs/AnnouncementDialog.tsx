import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { HEIGHT } from '@orsel/foundation/screen/scaling';
import { settings } from '@orsel/foundation/settings';
import { strings } from '@orsel/i18n/strings';
import { resolveUrl } from '@platform/resolveUrl';
import { WebView } from '@platform/webView';
import type { PageState } from '@platform/webView.types';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type DialogButtonOptions, dialogButtons } from './dialogButtons';

export interface AnnouncementOptions extends DialogButtonOptions {
  headerTitle?: string;
  /** HTML. */
  content?: string;
}

interface AnnouncementDialogProps extends AnnouncementOptions {
  /** Closes the dialog, then runs the handler of the pressed button. */
  close: (handler?: () => void) => void;
  /** Initial height, until the web page reports its own. */
  height: number;
  /** Called with the height of the web page, so that the next announcement can open with it. */
  onHeight: (height: number) => void;
}

const BOTTOM_PADDING = 20;
// The path is spelled like this on the server.
const PLACEHOLDER_IMAGE = '/appResouces/imags/device_key_strong_alert_icon.png';

export function AnnouncementDialog(props: AnnouncementDialogProps) {
  const { headerTitle = strings('common.announcementPopTitle'), content = '', onHeight } = props;
  const { confirmBtnTxt = strings('common.announcementPopConfirmButtonTitle'), close } = props;
  const [height, setHeight] = useState(props.height);
  // The web page reports its height in its title.
  const measure = ({ title }: PageState) => {
    const pageHeight = Number.parseInt(title, 10);
    if (pageHeight > 0) {
      setHeight(pageHeight + BOTTOM_PADDING);
      onHeight(pageHeight + BOTTOM_PADDING);
    }
  };
  return (
    <PopupCard label={headerTitle}>
      <Text style={[textStyles.title, styles.title]}>{headerTitle}</Text>
      <View style={[styles.page, { height: Math.min(height, HEIGHT() * 0.49) }]}>
        <WebView content={{ html: withImage(content) }} onNavigate={measure} />
      </View>
      <PopupButtons buttons={dialogButtons({ ...props, confirmBtnTxt }, close)} />
    </PopupCard>
  );
}

/**
 * Adds an invisible image if there is none. The web view then reports the title only after the image has
 * loaded, when the layout is final.
 */
function withImage(html: string): string {
  if (html.includes('<img')) {
    return html;
  }
  const url = resolveUrl(settings.publicStorageUrl + PLACEHOLDER_IMAGE);
  return `${html}<img alt="" src="${url}" style="width: 0.1px; height: 0.1px">`;
}

const styles = StyleSheet.create({
  title: { textAlign: 'center', paddingTop: 24, paddingHorizontal: 20, paddingBottom: 12 },
  page: { width: '80%', alignSelf: 'center', marginBottom: 16 },
});
