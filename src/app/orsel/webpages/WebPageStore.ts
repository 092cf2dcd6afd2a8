import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { PageMessage, WebViewHandle } from '@platform/webView.types';
import { runInAction } from 'mobx';
import { commandsWithRequestId } from './bridge/commandsWithRequestId';
import { type H5Message, parseH5Message } from './bridge/H5Message';
import { navigationCommands } from './bridge/navigationCommands';
import {
  FAILED,
  type H5Reply,
  type PageCommand,
  type PageCommands,
  type PageHost,
} from './bridge/PageCommand';
import { isPlatformPage } from './bridge/platformPages';
import { sharedCommands } from './bridge/sharedCommands';
import { createPageUrl } from './pageUrl';
import type { ScreenWithPageNavigation } from './ScreenWithPageNavigation';
import type { WebPageParams } from './WebPageParams';

/**
 * The store of a web page, and the talk with it. Of itself it does what any page may ask; the store of
 * a kind of pages that ask for more lists their commands:
 *
 *     protected override readonly pageCommands: PageCommands = {
 *       [cmd.H5_TO_MINI_APP_TO_CUSTOM_THEME]: ({ data }) => this.openTheme(data),
 *     };
 */
export class WebPageStore extends BasePageStore<ScreenWithPageNavigation> implements PageHost {
  readonly name: string = 'webViewPageStore';
  /** The page's device, if it is about one. */
  readonly lockInfo: CardDeviceInfoModel | undefined;
  /** The screen's web view, as long as there is one. */
  webviewRef: Pick<WebViewHandle, 'url' | 'postMessage'> | null = null;

  private allowCapture: (() => void) | undefined;

  protected readonly commonCommands: PageCommands = sharedCommands;
  /** What is done for these pages, after what is done for all. */
  protected readonly pageCommands: PageCommands = {};

  /** `address`: where the page lies, with all that it is told; empty for a kind that has none. */
  constructor(
    readonly page: WebPageParams,
    readonly url = createPageUrl(page),
  ) {
    super();
    this.lockInfo = page.lockInfo;
  }

  /** Several may be open, one above the other. */
  protected override get rootStoreKey(): string | undefined {
    return undefined;
  }

  /** As the page wishes, for as long as it is open. */
  setCaptureForbidden(isForbidden: boolean): void {
    if (isForbidden) {
      this.allowCapture ??= this.preventScreenCapture();
    } else {
      this.allowCapture?.();
      this.allowCapture = undefined;
    }
  }

  /** For whatever the page posts: only the platform's own pages are heard. */
  onMessage(posted: PageMessage): void {
    const message = parseH5Message(posted);
    if (!message) {
      return;
    }
    Log('from a web page, command -> ', message.cmd);
    // As with touches, the second of two is not meant for what the first has opened.
    if (!this.hasUserLeft || !navigationCommands.has(message.cmd)) {
      this.runCommand(this.commonCommands[message.cmd], message);
      this.runCommand(this.pageCommands[message.cmd], message);
    }
  }

  private async runCommand(command: PageCommand | undefined, message: H5Message) {
    try {
      await runInAction(() => command?.(message, this));
    } catch (error) {
      Log_W('A web page asked in vain, command -> ', message.cmd, error);
      // It may be waiting.
      this.answerPage(message, undefined, FAILED);
    }
  }

  answerPage({ cmd, requestId }: H5Message, data?: unknown, retCode = 0): void {
    const reply = { cmd, retCode, data };
    this.postMessageToH5(commandsWithRequestId.has(cmd) ? { requestId, ...reply } : reply);
  }

  /** By now the view may have been led elsewhere, and answers hold signatures and passwords. */
  postMessageToH5(reply: H5Reply): void {
    if (!this.webviewRef) {
      Log_W('webviewRef is null');
    } else if (!isPlatformPage(this.webviewRef.url)) {
      Log_W('The page has gone before its answer came, command -> ', reply.cmd);
    } else {
      this.webviewRef.postMessage(JSON.stringify(reply));
    }
  }
}
