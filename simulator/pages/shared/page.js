// What the app and its web pages have in common: what the app tells in the address, and the messages.

const fields = new URLSearchParams(location.hash.split('?')[1]);

/** By name, as the address has it. Of two with the same name, the last one counts. */
export const told = new URLSearchParams(Object.fromEntries(fields));

const languages = { zhCN: 'zh-Hans', zhHK: 'zh-Hant', en: 'en' };
const language = languages[told.get('language')] ? told.get('language') : 'en';

/** The text for the user's language, of { en, zhCN, zhHK }. */
export const text = (texts) => texts[language];

/** What most pages say. */
export const common = text({
  en: {
    ok: 'OK',
    cancel: 'Cancel',
    save: 'Save',
    failed: 'That did not work. Please try again.',
    again: 'Try Again',
  },
  zhCN: { ok: '确定', cancel: '取消', save: '保存', failed: '操作失败，请重试。', again: '重试' },
  zhHK: { ok: '確定', cancel: '取消', save: '儲存', failed: '操作失敗，請重試。', again: '重試' },
});

/** In the simulated world the whole network lies below one address. */
const [world] = location.pathname.split(/(?<=\/net\/)/);
export const reachable = (url = '') => url.replace(/^(https?):\/\//, `${world}$1/`);

const waiting = new Map();

/** Sends a command that has no answer. */
export function tell(cmd, data) {
  window.ReactNativeWebView?.postMessage(JSON.stringify({ cmd, data, requestId: `${cmd}` }));
}

/** Requests to the back end are told apart by what stands in their data, all else by the command. */
const pairOf = ({ cmd, data }) => data?.requestId ?? cmd;

/** Sends a command and waits for its answer: { retCode, data }. */
export function ask(cmd, data) {
  return new Promise((resolve) => {
    waiting.set(pairOf({ cmd, data }), resolve);
    tell(cmd, data);
  });
}

const HTTPS_REQUEST = 70;
let requests = 0;

/** Empty when none came: a back end in trouble may send anything. */
function envelopeOf({ bodyString = '{}' }) {
  try {
    return JSON.parse(bodyString);
  } catch {
    return {};
  }
}

/** Asks the platform's back end, by way of the app. Fails with the `code` of a refusal. */
export async function cloud(method, path, fields = {}) {
  requests += 1;
  const { data } = await ask(HTTPS_REQUEST, {
    requestId: `request ${requests}`,
    url: method === 'GET' ? `${path}?${new URLSearchParams(fields)}` : path,
    method,
    formData: fields,
    headers: {
      'content-type': 'application/json',
      authorization: `Bearer ${told.get('appId')}${told.get('secret')}`,
      sessionId: told.get('sid'),
    },
  });
  const { resultCode: code, data: answer } = envelopeOf(data.result);
  if (code !== 0) {
    throw Object.assign(new Error(common.failed), { code });
  }
  return answer;
}

const SIGN = 64;

/** The user's signature of a text. */
export async function sign(signPlainData) {
  const { retCode, data } = await ask(SIGN, { signPlainData, type: 0 });
  if (retCode !== 0) {
    throw new Error(common.failed);
  }
  return data.sign;
}

function hear({ data }) {
  if (typeof data !== 'string') {
    return;
  }
  const answer = JSON.parse(data);
  const pair = pairOf(answer);
  waiting.get(pair)?.(answer);
  waiting.delete(pair);
  news.get(answer.cmd)?.();
}

const news = new Map();

/** For what the app tells unasked. */
export const onNews = (cmd, work) => news.set(cmd, work);

// Android's web view raises it at the document, that of iOS at the window.
document.addEventListener('message', hear);
window.addEventListener('message', hear);

const CLOSE = 3;
const arrow = 'M20,11V13H8L13.5,18.5L12.08,19.92L4.16,12L12.08,4.08L13.5,5.5L8,11H20Z';

/** Closes the page. */
export const close = () => tell(CLOSE);

/** Begins the page with the app's header, clear of the phone's status bar. */
export function showHeader(title, goBack = close) {
  document.documentElement.lang = languages[language];
  const header = document.createElement('header');
  header.style.paddingTop = `${Number(told.get('statusBarHeight')) || 0}px`;
  header.innerHTML = `<button><svg viewBox="0 0 24 24"><path d="${arrow}"/></svg></button><h1></h1>`;
  const back = header.querySelector('button');
  back.ariaLabel = text({ en: 'Back', zhCN: '返回', zhHK: '返回' });
  back.addEventListener('click', goBack);
  document.body.prepend(header);
  setTitle(title);
}

export function setTitle(title) {
  document.title = title;
  document.querySelector('h1').textContent = title;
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

/** Asks for a text. Gives undefined when the user would rather not. `field`: attributes of the input. */
export function askFor(title, field) {
  const dialog = document.createElement('dialog');
  dialog.innerHTML = `<form method="dialog"><label><span></span><input required /></label>
    <div><button type="button">${common.cancel}</button><button>${common.ok}</button></div></form>`;
  dialog.querySelector('span').textContent = title;
  const input = Object.assign(dialog.querySelector('input'), field);
  dialog.querySelector('[type=button]').addEventListener('click', () => dialog.close());
  dialog.querySelector('form').addEventListener('submit', () => dialog.close('given'));
  document.body.append(dialog);
  dialog.showModal();
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(dialog.returnValue === 'given' ? input.value.trim() : undefined);
    });
  });
}

/** Six digits of the user's own on the lock. */
export const askForPassword = (title) =>
  askFor(title, {
    type: 'password',
    inputMode: 'numeric',
    pattern: '\\d{6}',
    maxLength: 6,
    autocomplete: 'off',
  });

/** Tells when the work fails. */
export const telling = (work) =>
  work().catch((error) => question(error.message || common.failed, common.ok));

let isBusy = false;

/** Does one thing at a time, and tells when it fails. */
export async function attempt(work) {
  if (isBusy) {
    return;
  }
  isBusy = true;
  document.body.ariaBusy = 'true';
  await telling(async () => work());
  isBusy = false;
  document.body.ariaBusy = null;
}

/** A list: rows of { title, more, end, onPress }. */
export function rows(entries) {
  const list = document.createElement('div');
  list.className = 'rows';
  for (const { title, more = '', end = '', onPress } of entries) {
    const row = document.createElement(onPress ? 'button' : 'div');
    row.className = onPress ? 'leads' : '';
    row.innerHTML = '<span class="line"><b></b><small></small></span><span class="answer"></span>';
    row.querySelector('b').textContent = title;
    row.querySelector('small').textContent = more;
    row.lastChild.textContent = end;
    if (onPress) {
      row.addEventListener('click', () => attempt(onPress));
    }
    list.append(row);
  }
  return list;
}

/** The button at the end of a page. */
export function mainButton(title, onPress) {
  const button = document.createElement('button');
  button.className = 'main';
  button.textContent = title;
  button.addEventListener('click', () => attempt(onPress));
  return button;
}

export function heading(title) {
  const element = document.createElement('h2');
  element.textContent = title;
  return element;
}

export function note(words) {
  const element = document.createElement('p');
  element.className = 'note';
  element.textContent = words;
  return element;
}

/** Shows this, and nothing else, below the header. */
export const show = (...parts) => document.querySelector('main').replaceChildren(...parts);

/** Draws what has to be read first. When it can't be had, the page says so and offers another try. */
export async function read(draw) {
  show();
  document.body.ariaBusy = 'true';
  try {
    await draw();
  } catch (error) {
    show(
      note(error.message || common.failed),
      mainButton(common.again, () => read(draw)),
    );
  }
  document.body.ariaBusy = null;
}
