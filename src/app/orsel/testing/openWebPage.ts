import { BASE_URL } from '@orsel/webpages/bridge/platformPages';
import type { WebPageStore } from '@orsel/webpages/WebPageStore';
import { openStore } from './openStore';
import { waitUntil } from './waitUntil';

/** Opens the store of a web page, and sends messages to the app as the page would. */
export function openWebPage<Store extends WebPageStore>(store: Store, screenMethods?: object) {
  const url = `${BASE_URL}/`;
  const answers: { cmd: number; retCode: number; data?: unknown }[] = [];
  // The first `postMessage` sends to the page, the second one to the app.
  store.webviewRef = { url, postMessage: (text) => answers.push(JSON.parse(text)) };
  const postMessage = (text: string) => store.onMessage({ text, url });
  const sendCommand = (cmd: number, data?: unknown, requestId?: unknown) =>
    postMessage(JSON.stringify({ cmd, data, requestId }));
  return {
    ...openStore(store, screenMethods),
    answers,
    postMessage,
    sendCommand,
    async requestAnswer(cmd: number, data?: unknown, requestId?: unknown) {
      const previousCount = answers.length;
      sendCommand(cmd, data, requestId);
      await waitUntil(() => answers.length > previousCount);
      return answers.at(-1);
    },
  };
}
