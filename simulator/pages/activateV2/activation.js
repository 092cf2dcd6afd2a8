import {
  close,
  common,
  mainButton,
  note,
  question,
  rows,
  show,
  showHeader,
  text,
  told,
} from './page.js';

const words = text({
  en: {
    activate: 'Activate Device',
    deactivate: 'Deactivate Device',
    device: 'Device',
    code: 'Activation code',
    type: 'Type this code on the device. It is good for this device alone.',
    warning: 'The device forgets its activation, and works again only with a new code.',
    confirm: 'Deactivate',
    sure: 'Deactivate this device?',
    gone: 'Type this code on the device to finish.',
  },
  zhCN: {
    activate: '激活设备',
    deactivate: '取消激活',
    device: '设备',
    code: '激活码',
    type: '请在设备上输入此激活码，仅对该设备有效。',
    warning: '取消后设备将停止工作，需使用新的激活码重新激活。',
    confirm: '取消激活',
    sure: '确定取消激活该设备吗？',
    gone: '请在设备上输入此代码以完成操作。',
  },
  zhHK: {
    activate: '啟用裝置',
    deactivate: '取消啟用',
    device: '裝置',
    code: '啟用碼',
    type: '請在裝置上輸入此啟用碼，僅對該裝置有效。',
    warning: '取消後裝置將停止運作，需使用新的啟用碼重新啟用。',
    confirm: '取消啟用',
    sure: '確定取消啟用該裝置嗎？',
    gone: '請在裝置上輸入此代碼以完成操作。',
  },
});

/** Eight digits that follow from what the device has shown. */
async function codeFor(purpose) {
  const seen = ['sn', 'rand', 'sign'].map((name) => told.get(name)).join('|');
  const digest = await crypto.subtle.digest(
    'SHA-256',
    new TextEncoder().encode(`${purpose}|${seen}`),
  );
  return String(new DataView(digest).getUint32(0) % 100_000_000)
    .padStart(8, '0')
    .replace(/(.{4})/, '$1 ');
}

async function showCode(purpose, about) {
  const device = { title: words.device, end: told.get('sn') };
  show(
    rows([device, { title: words.code, end: await codeFor(purpose) }]),
    note(about),
    mainButton(common.ok, close),
  );
}

export function activate() {
  showHeader(words.activate);
  showCode('on', words.type);
}

export function deactivate() {
  showHeader(words.deactivate);
  show(
    rows([{ title: words.device, end: told.get('sn') }]),
    note(words.warning),
    mainButton(words.confirm, async () => {
      if (await question(words.sure, words.confirm, common.cancel)) {
        await showCode('off', words.gone);
      }
    }),
  );
}
