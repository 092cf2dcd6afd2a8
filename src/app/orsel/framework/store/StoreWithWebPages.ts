import { Log, Log_W } from '@orsel/foundation/log/Log';
import type { PageMessage, WebViewHandle } from '@platform/webView.types';
import { runInAction } from 'mobx';
import type { BaseComponent } from '../BaseComponent';
import { answeredByRequest } from '../webpages/answeredByRequest';
import { type H5Message, readH5Message } from '../webpages/H5Message';
import type { PageCommands, PageHost } from '../webpages/PageCommand';
import { isPlatformPage } from '../webpages/platformPages';
import { sharedCommands } from '../webpages/sharedCommands';
import { StoreWithLockEntry } from './StoreWithLockEntry';

/** What the app tells a page: how a command ended, or news of its own. */
interface H5Reply {
  readonly cmd: number;
  /** 0: it went well. */
  readonly retCode: number;
  readonly data?: unknown;
  readonly requestId?: unknown;
}

/** The talk between a screen and the web page that it shows. */
export abstract class StoreWithWebPages<View extends BaseComponent = BaseComponent>
  extends StoreWithLockEntry<View>
  implements PageHost
{
  /** The screen's web view, as long as there is one. */
  webviewRef: Pick<WebViewHandle, 'address' | 'postMessage'> | null = null;

  /** What the store does for its own pages, after what is done for all. */
  protected readonly pageCommands: PageCommands = {};

  /** For whatever the page posts: only the platform's own pages are heard. */
  onMessage(posted: PageMessage): void {
    const message = readH5Message(posted);
    if (message) {
      Log('from a web page, command -> ', message.cmd);
      runInAction(() => {
        this.superOnMessage(message);
        this.pageCommands[message.cmd]?.(message, this);
      });
    }
  }

  superOnMessage(message: H5Message): void {
    sharedCommands[message.cmd]?.(message, this);
  }

  answerPage({ cmd, requestId }: H5Message, data?: unknown, retCode = 0): void {
    const reply = { cmd, retCode, data };
    this.postMessageToH5(answeredByRequest.has(cmd) ? { requestId, ...reply } : reply);
  }

  /** By now the view may have been led elsewhere, and answers hold signatures and passwords. */
  postMessageToH5(reply: H5Reply): void {
    if (!this.webviewRef) {
      Log_W('webviewRef is null');
    } else if (!isPlatformPage(this.webviewRef.address)) {
      Log_W('The page has gone before its answer came, command -> ', reply.cmd);
    } else {
      this.webviewRef.postMessage(JSON.stringify(reply));
    }
  }
}
