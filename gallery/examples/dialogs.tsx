import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import type { Examples } from '../Example';

const noop = () => undefined;

const upgrade = {
  type: 0,
  innerVersion: 70_700,
  version: '7.7.0',
  ctime: Date.UTC(2026, 2, 14, 9, 30),
  size: 48_000_000,
  url: 'https://media.quillmarsh.test/lumora-7.7.0.apk',
  desc: 'Doors open faster.\nBatteries last longer.\nThe list of visitors shows their pictures.',
  descV2: '',
};

/** Returns a page that writes its height into its title, where the popup reads it. */
const announcement = (text: string) =>
  `<meta name="viewport" content="width=device-width"><p style="font: 15px/1.5 sans-serif">${text}</p>
  <script>
    requestAnimationFrame(() => { document.title = document.documentElement.offsetHeight })
  </script>`;

export const dialogs: Examples = {
  'General pop-up': (screen) =>
    screen.showWarnPopup({
      headerTitle: strings('common.remoteManagePopTitle'),
      content: strings('common.remoteManagePopContent'),
      // This popup has "Set Up Now" on the left, so that button uses the options of the cancel button.
      canBtnTxt: strings('common.remoteManagePopConfirmButtonTitle'),
      canBtnColor: COLOR.COLOR_DA1111,
      confirmBtnTxt: strings('common.remoteManagePopCancelButtonTitle'),
    }),
  'With all options': (screen) =>
    screen.showWarnPopup({
      headerTitle: strings('common.warmTipTxt'),
      subTitle: 'Front door',
      warnIcon: <Icon name="checkCircle" size={50} color={COLOR.COLOR_2550F7} />,
      content: strings('common.remoteManageExistPopContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnColor: COLOR.COLOR_2550F7,
      showCloseBtn: true,
    }),
  'Confirmation of a deletion': async (screen) => {
    const isConfirmed = await confirm(screen, {
      content: strings('sanitizerUserInfoPage.deleteUserPopContent'),
      confirmBtnTxt: strings('common.deleteTxt'),
      isDestructive: true,
    });
    screen.showHUDMessage(String(isConfirmed));
  },
  'Closes automatically': (screen) =>
    screen.showWarnPopup({
      warnIcon: <Icon name="checkCircle" size={50} color={COLOR.COLOR_2550F7} />,
      content: strings('common.appIsNewVersionPopContent'),
      duration: 2000,
    }),
  'No secure key storage': (screen) =>
    screen.showNotSupportSafeZoneDialog({ canOnPress: noop, btnOnPress: noop }),
  'Bluetooth is off': (screen) =>
    screen.showBLEStateDialog({ state: PeripheralBleConstant.BLUETOOTH_NOT_OPEN }),
  'Bluetooth not allowed': (screen) =>
    screen.showBLEStateDialog({ state: PeripheralBleConstant.BLUETOOTH_NOT_AUTH }),
  'Terms and privacy': (screen) =>
    screen.showPrivacyPolicyDialog({ canBtnOnPress: noop, confirmBtnOnPress: noop }),
  'Optional upgrade': (screen) => screen.showUpgradePopup(upgrade),
  'Forced upgrade': (screen) =>
    screen.showUpgradePopup({ ...upgrade, type: 1, desc: `${upgrade.desc}\n`.repeat(8) }),
  'Short announcement': (screen) =>
    screen.showAnnouncementPopup({
      content: announcement('The service rests on Sunday from 2 to 4 a.m.'),
    }),
  'Long announcement': (screen) =>
    screen.showAnnouncementPopup({
      headerTitle: '重要提示',
      content: announcement(
        'Please renew the keys of your phone before the end of the month. '.repeat(20),
      ),
      canBtnTxt: '以后再说',
      confirmBtnTxt: '去绑定',
      confirmBtnColor: COLOR.COLOR_DA1111,
    }),
  'Action sheet': (screen) =>
    screen.showActionSheetPopup({
      headerTitle: 'Picture of the theme',
      actions: [
        { title: 'Camera' },
        { title: 'Album' },
        { title: 'Delete', color: COLOR.COLOR_DA1111 },
      ],
      actionPress: (index) => screen.showHUDMessage(`actionPress(${index})`),
    }),
  Calendar: (screen) =>
    screen.showCalendarPopup({
      minDate: new Date(Date.now() - 180 * 24 * 60 * 60 * 1000),
      maxDate: new Date(),
      onSelect: (date) => screen.showHUDMessage(date.toString()),
    }),
  'Reason for a permission': (screen) =>
    screen.showReqAuthPopup({
      title: strings('permissionMessage.camera'),
      content: strings('permissionMessage.cameraContent'),
    }),
  'Full-screen picture, rotated': (screen) =>
    screen.showBigPicView('https://media.quillmarsh.test/door-visitor.svg'),
  'Full-screen picture, missing': (screen) =>
    // `false` turns off the rotation.
    screen.showBigPicView('https://media.quillmarsh.test/none.png', false),
  Loading: (screen) => screen.showLoadingWhile(new Promise(noop), { delay: 0 }),
  Toast: (screen) => screen.showHUDMessage(strings('errorMessage.networkCannotUsed'), 60_000),
};
