// What the app and its web pages have in common: what the app tells in the address, and the messages.

/** By name, as the address has it. */
export const told = new URLSearchParams(location.hash.split('?')[1]);

const languages = { zhCN: 'zh-Hans', zhHK: 'zh-Hant', en: 'en' };
const language = languages[told.get('language')] ? told.get('language') : 'en';

/** The text for the user's language, of { en, zhCN, zhHK }. */
export const text = (texts) => texts[language];

const waiting = new Map();

/** Sends a command that has no answer. */
export function tell(cmd, data) {
  window.ReactNativeWebView?.postMessage(JSON.stringify({ cmd, data, requestId: `${cmd}` }));
}

/** Sends a command and waits for its answer: { retCode, data }. */
export function ask(cmd, data) {
  return new Promise((resolve) => {
    waiting.set(cmd, resolve);
    tell(cmd, data);
  });
}

function hear({ data }) {
  if (typeof data !== 'string') {
    return;
  }
  const answer = JSON.parse(data);
  waiting.get(answer.cmd)?.(answer);
  waiting.delete(answer.cmd);
}
// Android's web view raises it at the document, that of iOS at the window.
document.addEventListener('message', hear);
window.addEventListener('message', hear);

const CLOSE = 3;
const arrow = 'M20,11V13H8L13.5,18.5L12.08,19.92L4.16,12L12.08,4.08L13.5,5.5L8,11H20Z';

/** Begins the page with the app's header, clear of the phone's status bar. */
export function showHeader(title) {
  document.documentElement.lang = languages[language];
  document.title = title;
  const header = document.createElement('header');
  header.style.paddingTop = `${Number(told.get('statusBarHeight')) || 0}px`;
  header.innerHTML = `<button><svg viewBox="0 0 24 24"><path d="${arrow}"/></svg></button><h1></h1>`;
  header.querySelector('h1').textContent = title;
  const back = header.querySelector('button');
  back.ariaLabel = text({ en: 'Back', zhCN: '返回', zhHK: '返回' });
  back.addEventListener('click', () => tell(CLOSE));
  document.body.prepend(header);
}

/** Shows a question, and tells whether the answer was yes. Without `no` there is nothing to choose. */
export function question(words, yes, no) {
  const dialog = document.createElement('dialog');
  dialog.innerHTML = '<p></p><form method="dialog"></form>';
  dialog.querySelector('p').textContent = words;
  for (const title of [no, yes]) {
    if (title === undefined) {
      continue;
    }
    const button = document.createElement('button');
    button.value = title === yes ? 'yes' : '';
    button.textContent = title;
    dialog.querySelector('form').append(button);
  }
  document.body.append(dialog);
  dialog.showModal();
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(dialog.returnValue === 'yes');
    });
  });
}
