import { BASE_URL } from '@orsel/webpages/bridge/platformPages';
import type { WebPageStore } from '@orsel/webpages/WebPageStore';
import { openStore } from './openStore';
import { waitUntil } from './waitUntil';

/** Opens the store of a web page, and speaks for the page. */
export function openWebPage<Store extends WebPageStore>(store: Store, abilities?: object) {
  const url = `${BASE_URL}/`;
  const answers: { cmd: number; retCode: number; data?: unknown }[] = [];
  store.webviewRef = { url, postMessage: (text) => answers.push(JSON.parse(text)) };
  const post = (text: string) => store.onMessage({ text, url });
  const say = (cmd: number, data?: unknown, requestId?: unknown) =>
    post(JSON.stringify({ cmd, data, requestId }));
  return {
    ...openStore(store, abilities),
    answers,
    post,
    say,
    /** Says it and gives the answer. */
    async ask(cmd: number, data?: unknown, requestId?: unknown) {
      const before = answers.length;
      say(cmd, data, requestId);
      await waitUntil(() => answers.length > before);
      return answers.at(-1);
    },
  };
}
