import type { World } from '@simulator/world/World';
import { sendHttpRequest } from '../bare/network';
import type { View, Views } from '../bare/Views';

/**
 * A message from the app to the page. Answers to commands have `cmd` and `retCode`. Responses to Bluetooth
 * requests have `success`, and Bluetooth events have `event`.
 */
interface Message {
  readonly cmd?: number;
  readonly retCode?: number;
  readonly data?: unknown;
  readonly event?: string;
  readonly requestId?: string;
  readonly success?: boolean;
}

interface Phone {
  readonly world: World;
  waitFor<Found>(what: string, getValue: () => Found | undefined | false): Promise<Found>;
}

/**
 * A page in the app's web view (react-native-webview). Its scripts don't run: the test sends the messages.
 */
export class WebPage {
  readonly url: URL;
  readonly unreadMessages: Message[] = [];

  constructor(
    private readonly phone: Phone,
    private readonly views: Views,
    private readonly view: View,
  ) {
    const { uri } = view.props.newSource as { uri: string };
    this.url = new URL(uri);
  }

  async load() {
    const url = this.url.href;
    const state = { url, title: '', canGoBack: false, canGoForward: false };
    this.views.raise(this.view, 'topLoadingStart', { ...state, loading: true });
    try {
      // Throws if the page can't be reached.
      await this.fetch(url);
      this.views.raise(this.view, 'topLoadingFinish', { ...state, loading: false });
    } catch (error) {
      const payload = { ...state, loading: false, code: -2, description: String(error) };
      this.views.raise(this.view, 'topLoadingError', payload);
    }
  }

  async fetch(path: string): Promise<string> {
    const { href } = new URL(path, this.url);
    const { fullBody } = await sendHttpRequest(this.phone.world, { method: 'GET', url: href });
    return String(await fullBody);
  }

  postMessage(message: object) {
    const data = JSON.stringify(message);
    const { href, origin } = this.url;
    // On Android, the web view only reports the origin of the page.
    const url = this.phone.world.phone.properties.os === 'android' ? origin : href;
    this.views.raise(this.view, 'topMessage', { data, url });
  }

  async waitForMessage(what: string, matches: (message: Message) => boolean): Promise<Message> {
    const message = await this.phone.waitFor(what, () => this.unreadMessages.find(matches));
    this.unreadMessages.splice(this.unreadMessages.indexOf(message), 1);
    return message;
  }

  /** Sends a command to the app and returns the answer. */
  async requestAnswer(cmd: number, data?: unknown): Promise<unknown> {
    this.postMessage({ cmd, data, requestId: String(cmd) });
    const answer = await this.waitForMessage(
      `answer to command ${cmd}`,
      (message) => message.cmd === cmd,
    );
    if (answer.retCode !== 0) {
      throw new Error(`${answer.retCode}: ${answer.data}`);
    }
    return answer.data;
  }

  /** Called when the app sends a command to the web view. */
  handleCommand(command: string, [text]: unknown[]) {
    if (command === 'postMessage') {
      this.unreadMessages.push(JSON.parse(String(text)));
    }
  }
}
