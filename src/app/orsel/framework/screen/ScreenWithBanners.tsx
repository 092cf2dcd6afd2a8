import { strings } from '@orsel/i18n/strings';
import { BannerQueue } from '../banners/BannerQueue';
import { type TopMessage, TopMessagePop } from '../banners/TopMessagePop';
import { type TopNotice, TopNoticePop } from '../banners/TopNoticePop';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithDialogs } from './ScreenWithDialogs';

/** Banners slide in at the top and disappear by themselves. */
export abstract class ScreenWithBanners<
  Props extends ScreenCoreProps,
> extends ScreenWithDialogs<Props> {
  private readonly topMessagePop = new BannerQueue<TopMessage>((message, onHidden) => (
    <TopMessagePop {...message} onHidden={onHidden} />
  ));
  private readonly topNoticePop = new BannerQueue<TopNotice>((notice, onHidden) => (
    <TopNoticePop
      headerTitle={notice.headerTitle || strings('common.tipTxt')}
      content={notice.content || strings('common.appName')}
      onPress={() => notice.onClick?.(notice)}
      onHidden={onHidden}
    />
  ));

  /** Shows a short text without a title. */
  showTopMessagePop(message: TopMessage): void {
    this.topMessagePop.showMessage(message);
  }

  /** Shows a notification with a title. */
  showTopNoticePop(notice: TopNotice): void {
    this.topNoticePop.showMessage(notice);
  }
}
