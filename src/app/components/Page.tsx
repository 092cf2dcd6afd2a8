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
  /** Stays above the content, from edge to edge: a title bar of the screen's own. */
  header?: ReactNode;
  /** Stays below the content: what the screen is about to do, as one or two buttons. */
  footer?: ReactNode;
  /** Pulling the page down begins it; the indicator shows until its promise has ended. */
  onRefresh?: () => Promise<unknown>;
  /**
   * The content takes the whole place, scrolls by itself and brings its own margins: a list, a keypad,
   * a picture. `RoomBelow` tells it what to keep clear.
   */
  fill?: boolean;
  /** The bar of the main tabs lies below it. */
  inTab?: boolean;
  backgroundColor?: string;
}

/**
 * What a screen stands on: ground, margins, scrolling, and room for the phone's keyboard. It reaches the
 * screen's lower edge, and keeps what one touches clear of it.
 */
export function Page(props: PageProps) {
  const {
    header,
    footer,
    onRefresh,
    fill = false,
    inTab = false,
    backgroundColor = COLOR.background,
  } = props;
  const edge = inTab ? 0 : bottomInset();
  const keyboard = useKeyboardHeight();
  const covered = Math.max(keyboard, edge);
  const content = fill ? (
    <PageBottomInset value={footer || keyboard > 0 ? 0 : edge}>
      <View style={[styles.page, !footer && { paddingBottom: keyboard }]}>{props.children}</View>
    </PageBottomInset>
  ) : (
    <ScrollView
      // An iPhone's scroll view makes room for the keyboard by itself, unless the foot rises with that.
      automaticallyAdjustKeyboardInsets={!footer}
      style={[styles.page, !footer && isAndroid() && { marginBottom: keyboard }]}
      contentContainerStyle={[styles.content, !footer && { paddingBottom: edge + MARGIN }]}
      keyboardShouldPersistTaps="handled"
      refreshControl={onRefresh && <PullToRefresh onRefresh={onRefresh} />}
    >
      {props.children}
    </ScrollView>
  );
  return (
    <View style={[styles.page, { marginBottom: -edge, backgroundColor }]}>
      {header ? <StickyHeaderLayout header={header}>{content}</StickyHeaderLayout> : content}
      {footer && (
        <View style={[styles.foot, { paddingBottom: footerPadding(covered) }]}>{footer}</View>
      )}
    </View>
  );
}

/** The line at the lower edge of newer iPhones brings most of the margin. */
const footerPadding = (covered: number) => Math.max(covered + 8, MARGIN);

const MARGIN = 16;

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, gap: MARGIN, padding: MARGIN },
  foot: { gap: 12, paddingTop: 12, paddingHorizontal: MARGIN },
});
