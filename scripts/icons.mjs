// Copies the icons in use out of @mdi/js, which holds 7,000 of them, into one file of the app. An icon
// has its name of https://pictogrammers.com/library/mdi, written in one word: "check-circle" is
// checkCircle. Add a name below and run "node scripts/icons.mjs".
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import * as mdi from '@mdi/js';

const names = [
  'account',
  'accountClockOutline',
  'accountEditOutline',
  'accountMinusOutline',
  'accountOutline',
  'accountPlusOutline',
  'alert',
  'alertCircleOutline',
  'arrowLeft',
  'backspaceOutline',
  'badgeAccountOutline',
  'batteryAlertVariant',
  'batteryAlertVariantOutline',
  'batteryCheckOutline',
  'batteryMinusOutline',
  'batteryMinusVariant',
  'bellOutline',
  'bellRingOutline',
  'broom',
  'calendarMonthOutline',
  'cardAccountDetailsOutline',
  'cardRemoveOutline',
  'cellphone',
  'cellphoneCog',
  'cellphoneWireless',
  'checkboxBlankOutline',
  'checkboxMarked',
  'checkCircle',
  'chevronDoubleLeft',
  'chevronDoubleRight',
  'chevronDown',
  'chevronLeft',
  'chevronRight',
  'circleOutline',
  'clockAlertOutline',
  'close',
  'closeCircle',
  'cloudOffOutline',
  'cogOutline',
  'devices',
  'dialpad',
  'doorClosed',
  'doorOpen',
  'dotsHorizontal',
  'emailOpenOutline',
  'eyeOffOutline',
  'eyeOutline',
  'faceRecognition',
  'filter',
  'filterOutline',
  'fingerprint',
  'fingerprintOff',
  'formTextboxPassword',
  'handBackRightOutline',
  'handPointingUp',
  'helpCircleOutline',
  'home',
  'homeExportOutline',
  'homeOutline',
  'humanChild',
  'imageCheckOutline',
  'imageMinusOutline',
  'imageMove',
  'imageOffOutline',
  'imageOutline',
  'imagePlusOutline',
  'imageRemoveOutline',
  'informationOutline',
  'keyAlertOutline',
  'keyVariant',
  'lightningBolt',
  'lockAlertOutline',
  'lockOpenAlertOutline',
  'lockOpenCheckOutline',
  'lockOpenVariantOutline',
  'lockOutline',
  'messageTextOutline',
  'microphoneOff',
  'microphoneOutline',
  'paletteOutline',
  'play',
  'plus',
  'powerPlugOffOutline',
  'qrcodeScan',
  'shareVariantOutline',
  'shieldAccountOutline',
  'shieldHomeOutline',
  'shieldKeyOutline',
  'shieldLockOpenOutline',
  'shieldLockOutline',
  'shieldOffOutline',
  'smartCardOutline',
  'timerLockOpenOutline',
  'trashCanOutline',
  'trayArrowDown',
  'update',
  'vibrate',
  'walletOutline',
  'watchVariant',
  'wifiOff',
];

const paths = new Map(Object.entries(mdi));
const rows = names.toSorted().map((name) => {
  const path = paths.get(`mdi${name[0].toUpperCase()}${name.slice(1)}`);
  if (!path) {
    console.error(`There is no icon "${name}".`);
    process.exit(1);
  }
  return `  ${name}: '${path}',\n`;
});

const text = `// Written by scripts/icons.mjs.
export const icons = {
${rows.join('')}} as const;
`;

const file = new URL('../src/app/components/icons.generated.ts', import.meta.url);
if (!process.argv.includes('--check')) {
  writeFileSync(file, text);
} else if (!existsSync(file) || readFileSync(file, 'utf8') !== text) {
  console.error('The icons are out of date: run "node scripts/icons.mjs".');
  process.exit(1);
}
