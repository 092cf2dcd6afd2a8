// Shared by the platform's web pages: parameters from the app, messages to and from it, and widgets. The
// simulator also serves this file in the folder of each page.

const hashParams = new URLSearchParams(location.hash.split('?')[1]);

/** The parameters that the app adds to the URL. If a name occurs twice, the last value counts. */
export const pageParams = new URLSearchParams(Object.fromEntries(hashParams));

const languageTags = { zhCN: 'zh-Hans', zhHK: 'zh-Hant', en: 'en' };
const language = languageTags[pageParams.get('language')] ? pageParams.get('language') : 'en';

/** Picks the user's language from { en, zhCN, zhHK }. */
export const localize = (texts) => texts[language];

export const commonTexts = localize({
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

const [networkPath] = location.pathname.split(/(?<=\/net\/)/);

/** Converts a URL of the simulated network to one that the browser can open. */
export const toSimulatorUrl = (url = '') => url.replace(/^(https?):\/\//, `${networkPath}$1/`);

const pendingRequests = new Map();

/**
 * Sends a command to the app, without waiting for a response. `cmd` is one of the app's `H5_TO_MINI_APP_…`
 * numbers.
 */
export function postToApp(cmd, data) {
  // The app answers some commands only if the message has a `requestId`.
  window.ReactNativeWebView?.postMessage(JSON.stringify({ cmd, data, requestId: `${cmd}` }));
}

/**
 * Returns the value by which a response is matched to its request: the ID in `data` for calls to the back
 * end, otherwise the command.
 */
const getRequestKey = ({ cmd, data }) => data?.requestId ?? cmd;

/** Sends a command and resolves with the app's response: { retCode, data }. */
export function requestFromApp(cmd, data) {
  return new Promise((resolve) => {
    pendingRequests.set(getRequestKey({ cmd, data }), resolve);
    postToApp(cmd, data);
  });
}

const HTTPS_REQUEST = 70;
let requestCount = 0;

/** Returns an empty object if the response isn't JSON, for example an error page. */
function parseEnvelope({ bodyString = '{}' }) {
  try {
    return JSON.parse(bodyString);
  } catch {
    return {};
  }
}

/** Calls the platform's back end through the app. Throws an error with the `code` of the response. */
export async function callCloud(method, path, fields = {}) {
  requestCount += 1;
  const { data } = await requestFromApp(HTTPS_REQUEST, {
    requestId: `request ${requestCount}`,
    url: method === 'GET' ? `${path}?${new URLSearchParams(fields)}` : path,
    method,
    formData: fields,
    headers: {
      'content-type': 'application/json',
      authorization: `Bearer ${pageParams.get('appId')}${pageParams.get('secret')}`,
      sessionId: pageParams.get('sid'),
    },
  });
  const { resultCode: code, data: responseData } = parseEnvelope(data.result);
  if (code !== 0) {
    throw Object.assign(new Error(commonTexts.failed), { code });
  }
  return responseData;
}

const SIGN = 64;

/** Signs a text with the user's key. */
export async function signText(signPlainData) {
  // Type 0: the text is encoded as UTF-8.
  const { retCode, data } = await requestFromApp(SIGN, { signPlainData, type: 0 });
  if (retCode !== 0) {
    throw new Error(commonTexts.failed);
  }
  return data.sign;
}

function handleMessage({ data }) {
  if (typeof data !== 'string') {
    return;
  }
  const message = JSON.parse(data);
  const key = getRequestKey(message);
  pendingRequests.get(key)?.(message);
  pendingRequests.delete(key);
  messageListeners.get(message.cmd)?.();
}

const messageListeners = new Map();

/** Calls `listener` for messages that the app sends without a request. */
export const onAppMessage = (cmd, listener) => messageListeners.set(cmd, listener);

// Android's web view dispatches messages on the document, iOS on the window.
document.addEventListener('message', handleMessage);
window.addEventListener('message', handleMessage);

const CLOSE = 3;
const backIcon = 'M20,11V13H8L13.5,18.5L12.08,19.92L4.16,12L12.08,4.08L13.5,5.5L8,11H20Z';

export const closePage = () => postToApp(CLOSE);

/** Adds a header like the app's, below the phone's status bar. */
export function showHeader(title, goBack = closePage) {
  document.documentElement.lang = languageTags[language];
  const header = document.createElement('header');
  header.style.paddingTop = `${Number(pageParams.get('statusBarHeight')) || 0}px`;
  header.innerHTML = `<button><svg viewBox="0 0 24 24"><path d="${backIcon}"/></svg></button><h1></h1>`;
  const back = header.querySelector('button');
  back.ariaLabel = localize({ en: 'Back', zhCN: '返回', zhHK: '返回' });
  back.addEventListener('click', goBack);
  document.body.prepend(header);
  setTitle(title);
}

export function setTitle(title) {
  document.title = title;
  document.querySelector('h1').textContent = title;
}

/** Shows a dialog and resolves to true if the user presses `yes`. Without `no`, it has only one button. */
export function confirm(message, yes, no) {
  const dialog = document.createElement('dialog');
  dialog.innerHTML = '<p></p><form method="dialog"></form>';
  dialog.querySelector('p').textContent = message;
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

/** Resolves to undefined if the user cancels. `inputProperties` are set on the input. */
export function promptForText(title, inputProperties) {
  const dialog = document.createElement('dialog');
  dialog.innerHTML = `<form method="dialog"><label><span></span><input required /></label>
    <div><button type="button">${commonTexts.cancel}</button><button>${commonTexts.ok}</button></div></form>`;
  dialog.querySelector('span').textContent = title;
  const input = Object.assign(dialog.querySelector('input'), inputProperties);
  dialog.querySelector('[type=button]').addEventListener('click', () => dialog.close());
  dialog.querySelector('form').addEventListener('submit', () => dialog.close('submitted'));
  document.body.append(dialog);
  dialog.showModal();
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(dialog.returnValue === 'submitted' ? input.value.trim() : undefined);
    });
  });
}

/** Prompts for the user's own password on the lock, which has six digits. */
export const promptForPassword = (title) =>
  promptForText(title, {
    type: 'password',
    inputMode: 'numeric',
    pattern: '\\d{6}',
    maxLength: 6,
    autocomplete: 'off',
  });

/** Runs an async function and shows its error in a dialog. */
export const showErrors = (run) =>
  run().catch((error) => confirm(error.message || commonTexts.failed, commonTexts.ok));

let isBusy = false;

/** Runs an action, which may be async, and shows its error. Does nothing while another action runs. */
export async function runUnlessBusy(action) {
  if (isBusy) {
    return;
  }
  isBusy = true;
  document.body.ariaBusy = 'true';
  await showErrors(async () => action());
  isBusy = false;
  document.body.ariaBusy = null;
}

/** Creates a list from entries of { title, subtitle, value, onPress }. */
export function createList(entries) {
  const list = document.createElement('div');
  list.className = 'rows';
  for (const { title, subtitle = '', value = '', onPress } of entries) {
    const row = document.createElement(onPress ? 'button' : 'div');
    row.className = onPress ? 'link' : '';
    row.innerHTML = '<span class="line"><b></b><small></small></span><span class="value"></span>';
    row.querySelector('b').textContent = title;
    row.querySelector('small').textContent = subtitle;
    row.lastChild.textContent = value;
    if (onPress) {
      row.addEventListener('click', () => runUnlessBusy(onPress));
    }
    list.append(row);
  }
  return list;
}

export function createMainButton(title, onPress) {
  const button = document.createElement('button');
  button.className = 'main';
  button.textContent = title;
  button.addEventListener('click', () => runUnlessBusy(onPress));
  return button;
}

export function createHeading(title) {
  const element = document.createElement('h2');
  element.textContent = title;
  return element;
}

export function createNote(content) {
  const element = document.createElement('p');
  element.className = 'note';
  element.textContent = content;
  return element;
}

/** Replaces everything below the header. */
export const setContent = (...elements) =>
  document.querySelector('main').replaceChildren(...elements);

/** Runs `draw`, which loads data and shows it. After an error, the page shows a button to retry. */
export async function drawWithRetry(draw) {
  setContent();
  document.body.ariaBusy = 'true';
  try {
    await draw();
  } catch (error) {
    setContent(
      createNote(error.message || commonTexts.failed),
      createMainButton(commonTexts.again, () => drawWithRetry(draw)),
    );
  }
  document.body.ariaBusy = null;
}
