import type { World } from '@simulator/world/World';
import { send } from '../bare/network';
import type { View, Views } from '../bare/Views';

/** What the app says to pages. */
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
  until<Found>(what: string, look: () => Found | undefined | false): Promise<Found>;
}

/**
 * A page of the platform in the app's web view (react-native-webview). Nothing runs its scripts: the
 * journey says what they would.
 */
export class WebPage {
  readonly url: URL;
  /** What the app has said and nobody has asked for yet. */
  readonly heard: Message[] = [];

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
      await this.fetch(url);
      this.views.raise(this.view, 'topLoadingFinish', { ...state, loading: false });
    } catch (failure) {
      const error = { ...state, loading: false, code: -2, description: String(failure) };
      this.views.raise(this.view, 'topLoadingError', error);
    }
  }

  /** Gives what lies at an address, which may be relative to the page's. */
  async fetch(path: string): Promise<string> {
    const { href } = new URL(path, this.url);
    const { whole } = await send(this.phone.world, { method: 'GET', url: href });
    return String(await whole);
  }

  say(message: object) {
    const data = JSON.stringify(message);
    const { href, origin } = this.url;
    const url = this.phone.world.phone.facts.os === 'android' ? origin : href;
    this.views.raise(this.view, 'topMessage', { data, url });
  }

  /** Waits for something that the app says. */
  async hears(what: string, isIt: (message: Message) => boolean): Promise<Message> {
    const message = await this.phone.until(what, () => this.heard.find(isIt));
    this.heard.splice(this.heard.indexOf(message), 1);
    return message;
  }

  /** Gives what the app answers to a command. */
  async ask(cmd: number, data?: unknown): Promise<unknown> {
    this.say({ cmd, data, requestId: String(cmd) });
    const answer = await this.hears(`answer to command ${cmd}`, (message) => message.cmd === cmd);
    if (answer.retCode !== 0) {
      throw new Error(`${answer.retCode}: ${answer.data}`);
    }
    return answer.data;
  }

  /** The app has told the web view to do something. */
  hearCommand(command: string, [text]: unknown[]) {
    if (command === 'postMessage') {
      this.heard.push(JSON.parse(String(text)));
    }
  }
}
