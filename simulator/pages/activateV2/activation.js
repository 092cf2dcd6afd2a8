// The simulator also serves `shared/page.js` in this folder.
import {
  closePage,
  commonTexts,
  confirm,
  createList,
  createMainButton,
  createNote,
  localize,
  pageParams,
  setContent,
  showHeader,
} from './page.js';

/**
 * `localize` picks one language when the module loads, so a new text needs its key in all three
 * sets, or it is undefined for some users.
 */
const texts = localize({
  en: {
    activate: 'Activate Device',
    deactivate: 'Deactivate Device',
    device: 'Device',
    code: 'Activation code',
    typeCodeHint: 'Type this code on the device. It is only valid for this device.',
    warning: 'The device forgets its activation, and works again only with a new code.',
    deactivateButton: 'Deactivate',
    confirmQuestion: 'Deactivate this device?',
    finishHint: 'Type this code on the device to finish.',
  },
  zhCN: {
    activate: '激活设备',
    deactivate: '取消激活',
    device: '设备',
    code: '激活码',
    typeCodeHint: '请在设备上输入此激活码，仅对该设备有效。',
    warning: '取消后设备将停止工作，需使用新的激活码重新激活。',
    deactivateButton: '取消激活',
    confirmQuestion: '确定取消激活该设备吗？',
    finishHint: '请在设备上输入此代码以完成操作。',
  },
  zhHK: {
    activate: '啟用裝置',
    deactivate: '取消啟用',
    device: '裝置',
    code: '啟用碼',
    typeCodeHint: '請在裝置上輸入此啟用碼，僅對該裝置有效。',
    warning: '取消後裝置將停止運作，需使用新的啟用碼重新啟用。',
    deactivateButton: '取消啟用',
    confirmQuestion: '確定取消啟用該裝置嗎？',
    finishHint: '請在裝置上輸入此代碼以完成操作。',
  },
});

/** Computes the eight-digit code from `purpose` ('on' or 'off') and the device's data, which is in the URL. */
async function createCode(purpose) {
  // The order and the separators affect the code. A missing parameter counts as empty text, since
  // `join` turns null into that.
  const deviceData = ['sn', 'rand', 'sign'].map((name) => pageParams.get(name)).join('|');
  const digest = await crypto.subtle.digest(
    'SHA-256',
    new TextEncoder().encode(`${purpose}|${deviceData}`),
  );
  // Reads the first four bytes as a big-endian number and keeps its last eight decimal digits. For
  // example, 4000001234 leaves 1234, which is padded to 00001234 and shown as "0000 1234".
  return String(new DataView(digest).getUint32(0) % 100_000_000)
    .padStart(8, '0')
    .replace(/(.{4})/, '$1 ');
}

/**
 * The code is awaited while the arguments are built, so the previous content stays visible until
 * everything can be replaced together.
 */
async function showCode(purpose, hint) {
  const device = { title: texts.device, value: pageParams.get('sn') };
  setContent(
    createList([device, { title: texts.code, value: await createCode(purpose) }]),
    createNote(hint),
    createMainButton(commonTexts.ok, closePage),
  );
}

export function activate() {
  showHeader(texts.activate);
  showCode('on', texts.typeCodeHint);
}

/**
 * Shows the warning first and computes the code only after the user has confirmed. Cancelling
 * leaves the page as it was, so the button can be pressed again.
 */
export function deactivate() {
  showHeader(texts.deactivate);
  setContent(
    createList([{ title: texts.device, value: pageParams.get('sn') }]),
    createNote(texts.warning),
    createMainButton(texts.deactivateButton, async () => {
      if (await confirm(texts.confirmQuestion, texts.deactivateButton, commonTexts.cancel)) {
        // Awaiting keeps the page busy until the code is shown, and lets the button's handler
        // display an error.
        await showCode('off', texts.finishHint);
      }
    }),
  );
}
