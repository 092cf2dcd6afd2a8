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
  type MessageToPage,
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
 * Store of a web page. Runs the commands that the page posts: `commonCommands` for all pages, and
 * `pageCommands`, which subclasses override:
 *
 *     protected override readonly pageCommands: PageCommands = {
 *       [cmd.H5_TO_MINI_APP_TO_CUSTOM_THEME]: ({ data }) => this.openTheme(data),
 *     };
 */
export class WebPageStore extends BasePageStore<ScreenWithPageNavigation> implements PageHost {
  readonly name: string = 'webViewPageStore';
  readonly lockInfo: CardDeviceInfoModel | undefined;
  /** The web view itself, not a React ref. Null while it is unmounted. */
  webviewRef: Pick<WebViewHandle, 'url' | 'postMessage'> | null = null;

  private allowCapture: (() => void) | undefined;

  protected readonly commonCommands: PageCommands = sharedCommands;
  /** Run after `commonCommands`, even for the same command. */
  protected readonly pageCommands: PageCommands = {};

  constructor(
    readonly page: WebPageParams,
    readonly url = createPageUrl(page),
  ) {
    super();
    this.lockInfo = page.lockInfo;
  }

  /** Not registered in the root store, because several web pages can be open at once. */
  protected override get rootStoreKey(): string | undefined {
    return undefined;
  }

  setCaptureForbidden(isForbidden: boolean): void {
    if (isForbidden) {
      this.allowCapture ??= this.preventScreenCapture();
    } else {
      this.allowCapture?.();
      this.allowCapture = undefined;
    }
  }

  /** Runs the command that the page has posted. Ignores pages of other sites. */
  onMessage(posted: PageMessage): void {
    const message = parseH5Message(posted);
    if (!message) {
      return;
    }
    Log('from a web page, command -> ', message.cmd);
    // After a navigation command has opened another screen, ignores further ones: they come from the second
    // tap of a double tap.
    if (!this.hasUserLeft || !navigationCommands.has(message.cmd)) {
      this.runCommand(this.commonCommands[message.cmd], message);
      this.runCommand(this.pageCommands[message.cmd], message);
    }
  }

  private async runCommand(command: PageCommand | undefined, message: H5Message) {
    try {
      await runInAction(() => command?.(message, this));
    } catch (error) {
      Log_W('A request of a web page failed, command -> ', message.cmd, error);
      // The page may be waiting for an answer.
      this.answerPage(message, undefined, FAILED);
    }
  }

  answerPage({ cmd, requestId }: H5Message, data?: unknown, retCode = 0): void {
    const answer = { cmd, retCode, data };
    this.postMessageToH5(commandsWithRequestId.has(cmd) ? { requestId, ...answer } : answer);
  }

  /**
   * Drops the message if the web view shows another site by now: messages can contain signatures and
   * passwords.
   */
  postMessageToH5(message: MessageToPage): void {
    if (!this.webviewRef) {
      Log_W('webviewRef is null');
    } else if (!isPlatformPage(this.webviewRef.url)) {
      Log_W('The page closed before its request was answered, command -> ', message.cmd);
    } else {
      this.webviewRef.postMessage(JSON.stringify(message));
    }
  }
}
