import { COLOR } from '@orsel/foundation/constants/COLOR';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { PageBottomInset } from './PageBottomInset';
import { PullToRefresh } from './PullToRefresh';
import { StickyHeaderLayout } from './StickyHeaderLayout';
import { useKeyboardHeight } from './useKeyboardHeight';

interface PageProps {
  children: ReactNode;
  /** Stays at the top while the content scrolls. */
  header?: ReactNode;
  /** Buttons that stay at the bottom while the content scrolls. */
  footer?: ReactNode;
  /** Enables pull to refresh. Ignored with `fill`, where the list has its own `onRefresh`. */
  onRefresh?: () => Promise<unknown>;
  /**
   * For content that scrolls by itself or has a fixed height, such as a list or a keypad. The content gets no
   * margins and must keep `PageBottomInset` free at the bottom.
   */
  fill?: boolean;
  /** True in a tab of the main screen, where the tab bar fills the safe area. */
  inTab?: boolean;
  backgroundColor?: string;
}

/** The layout of a screen: background, margins, scrolling, safe area and keyboard avoidance. */
export function Page(props: PageProps) {
  const {
    header,
    footer,
    onRefresh,
    fill = false,
    inTab = false,
    backgroundColor = COLOR.background,
  } = props;
  const safeAreaHeight = inTab ? 0 : bottomInset();
  const keyboardHeight = useKeyboardHeight();
  const coveredHeight = Math.max(keyboardHeight, safeAreaHeight);
  const content = fill ? (
    <PageBottomInset value={footer || keyboardHeight > 0 ? 0 : safeAreaHeight}>
      <View style={[styles.page, !footer && { paddingBottom: keyboardHeight }]}>
        {props.children}
      </View>
    </PageBottomInset>
  ) : (
    <ScrollView
      // A footer moves up with the keyboard and shrinks the scroll view, so no inset is needed.
      automaticallyAdjustKeyboardInsets={!footer}
      // `automaticallyAdjustKeyboardInsets` only works on iOS.
      style={[styles.page, !footer && isAndroid() && { marginBottom: keyboardHeight }]}
      contentContainerStyle={[
        styles.content,
        !footer && { paddingBottom: safeAreaHeight + MARGIN },
      ]}
      keyboardShouldPersistTaps="handled"
      refreshControl={onRefresh && <PullToRefresh onRefresh={onRefresh} />}
    >
      {props.children}
    </ScrollView>
  );
  return (
    // Extends the background into the safe area, which the navigator leaves free.
    <View style={[styles.page, { marginBottom: -safeAreaHeight, backgroundColor }]}>
      {header ? <StickyHeaderLayout header={header}>{content}</StickyHeaderLayout> : content}
      {footer && (
        <View style={[styles.footer, { paddingBottom: footerPadding(coveredHeight) }]}>
          {footer}
        </View>
      )}
    </View>
  );
}

const footerPadding = (coveredHeight: number) => Math.max(coveredHeight + 8, MARGIN);

const MARGIN = 16;

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, gap: MARGIN, padding: MARGIN },
  footer: { gap: 12, paddingTop: 12, paddingHorizontal: MARGIN },
});
