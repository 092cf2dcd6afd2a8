import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isLock, isSanitizer } from '@orsel/devices/cardKinds';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { isAppNewEnough, promptToUpgradeApp } from '@orsel/framework/appversion/appUpgradeCheck';
import { openRebindingFlow } from '@orsel/framework/devices/openBindingFlow';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { isDoorScreenFocused } from '@orsel/framework/lock/doorScreens';
import { LockFeatures } from '@orsel/framework/lock/features/LockFeatures';
import { strings } from '@orsel/i18n/strings';
import { homeCardOf, isUsable, needsRebinding, quickFeatureOf } from './cardRules';
import { type HomeStoreWithDevices, isMissingProfile } from './HomeStoreWithDevices';

const { Tolvin_B3 } = deviceProfile.DEVICE_PROFILE.DeviceModel;

/**
 * What to open for a device: its own screen, its quick feature (the button on its card), or the screen for a
 * visitor at its door.
 */
export const JumpType = {
  JUMP_TYPE_TO_DEVICE_DETAIL_PAGE: 0,
  JUMP_TYPE_TO_DEVICE_FEATURE_PAGE: 1,
  JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE: 2,
} as const;

const quickFeatureCode = (card: CardDeviceInfoModel) =>
  quickFeatureOf(homeCardOf(card) ?? {})?.code ?? '';

/** Opens the screens of devices, quick features and visitors for the home screen. */
export class CardOpener {
  readonly features: LockFeatures;
  private openingCard?: CardDeviceInfoModel;

  constructor(private readonly home: HomeStoreWithDevices) {
    this.features = new LockFeatures(home);
  }

  /** Opens the device if this version of the app supports it. `jumpType`: a `JumpType`. */
  async checkIsSupportDevice(
    card: CardDeviceInfoModel | undefined,
    jumpType: number,
  ): Promise<void> {
    if (!card) {
      return;
    }
    this.openingCard = card;
    if (
      jumpType === JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE &&
      quickFeatureCode(card) === 'BleUnlock'
    ) {
      await this.unlockOverBluetooth(card);
      return;
    }
    const { home } = this;
    const wasFocused = home.isFocused;
    const profile = await home.showLoadingWhile(cards().getDeviceProfileByDeviceInfoImpl(card), {
      isShownOnAnyScreen: true,
    });
    const isVisitor = jumpType === JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE;
    // A visitor's screen may open over any screen that doesn't show a door.
    const isUserBusy = isVisitor ? isDoorScreenFocused() : wasFocused && !home.isFocused;
    if (this.isOpeningCancelled(card) || isUserBusy) {
      return;
    }
    if (!profile) {
      home.pageView.showPopupOnAnyScreen({
        content: strings('cardHomePage.resourceLoadFailPopContent'),
        confirmBtnTxt: strings('common.backTxt'),
        cancelable: false,
      });
    } else if (!isAppNewEnough(profile.MinAppVersion)) {
      this.showUpdateRequired(card, jumpType);
    } else if (isVisitor) {
      this.gotoRemoteUnlockCheck(card);
    } else {
      const completeCard = isMissingProfile(card) ? await this.refetchCard(card) : card;
      if (completeCard) {
        this.openTarget(completeCard, jumpType, profile);
      }
    }
  }

  /** Refreshes the device list, which also loads the card's missing profiles. */
  private async refetchCard(card: CardDeviceInfoModel): Promise<CardDeviceInfoModel | undefined> {
    const { home } = this;
    await home.showLoadingWhile(home.invalidateDeviceList());
    if (home.hasUserLeft || this.isOpeningCancelled(card)) {
      return undefined;
    }
    return home.deviceList.find(({ sn }) => sn === card.sn) ?? card;
  }

  private openTarget(card: CardDeviceInfoModel, jumpType: number, profile: DeviceProfile) {
    if (jumpType === JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE) {
      this.features.open(card, quickFeatureCode(card));
    } else if (needsRebinding(card) && this.home.isFocused) {
      // This popup only shows on the home screen. On other screens, `checkUsable` shows the reason.
      this.offerRebinding(card);
    } else {
      this.toDeviceDetailPage(card, profile);
    }
  }

  /** Uses the cached profile, because unlocking also works offline. */
  private async unlockOverBluetooth(card: CardDeviceInfoModel) {
    const profile = await cards().getCachedDeviceProfile(card);
    if (this.isOpeningCancelled(card)) {
      return;
    }
    if (isAppNewEnough(profile?.MinAppVersion)) {
      this.features.open(card, 'BleUnlock');
    } else {
      promptToUpgradeApp(this.home);
    }
  }

  /** Unlike `hasUserLeft`, this stays false while another screen covers the home screen. */
  private isOpeningCancelled(card: CardDeviceInfoModel): boolean {
    return (
      this.home.isUnmounted || this.home.pendingTasks.isInCancelledTask || this.openingCard !== card
    );
  }

  private showUpdateRequired(card: CardDeviceInfoModel, jumpType: number) {
    if (jumpType !== JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE) {
      promptToUpgradeApp(this.home);
      return;
    }
    const deviceName = card.name || strings('cardHomePage.smartLockTxt');
    promptToUpgradeApp(this.home, {
      content: strings('cardHomePage.receiveUnlockRequestTip', { deviceName }),
      confirmBtnTxt: strings('cardHomePage.updateBtnTxt'),
    });
  }

  private toDeviceDetailPage(card: CardDeviceInfoModel, deviceProfile: DeviceProfile) {
    const { pageView } = this.home;
    if (isSanitizer(card)) {
      pageView.navigate('sanitizerDetailPage', { deviceInfo: card, deviceProfile });
    } else if (isLock(card) && this.checkUsable(card)) {
      pageView.navigate('lockDetailPage', { lockInfo: card });
    }
  }

  /** Returns whether this phone may use the device. If not, shows the reason. */
  checkUsable(card: CardDeviceInfoModel): boolean {
    if (!isUsable(card)) {
      this.home.pageView.showPopupOnAnyScreen({
        content: unusableReason(card),
        confirmBtnTxt: strings('common.confirmTxt'),
      });
    }
    return isUsable(card);
  }

  /** Opens the screen for a visitor. */
  private gotoRemoteUnlockCheck(card: CardDeviceInfoModel) {
    const { lockSn, name: lockName } = card;
    // `fromPage` 1: the visitor has already rung.
    this.home.pageView.navigate('remoteUnlock', { lockSn, lockName, lockInfo: card, fromPage: 1 });
  }

  // In the texts, adding a lock again is called a "binding upgrade".

  /** Popup for the warning icon on a lock's card. */
  async explainRebinding(card: CardDeviceInfoModel): Promise<void> {
    const isConfirmed = await confirm(this.home.pageView, {
      headerTitle: strings('cardHomePage.deviceUpgradeComplete'),
      content: isiOS()
        ? strings('cardHomePage.deviceUpgradeTipiOS')
        : strings('cardHomePage.deviceUpgradeTipAndroid'),
      canBtnTxt: strings('cardHomePage.deviceUpgradeLater'),
      confirmBtnTxt: strings('cardHomePage.deviceUpgradeNow'),
    });
    if (isConfirmed) {
      await openRebindingFlow(this.home, card);
    }
  }

  /** Popup that opens instead of the lock's screen. Only on iOS: see `needsRebinding`. */
  private offerRebinding(card: CardDeviceInfoModel) {
    const { home } = this;
    const { deviceModel } = card;
    const tip = strings('cardHomePage.deviceUpgradeTipiOS2');
    const supportsPasswords = deviceModel !== Tolvin_B3;
    home.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      showCloseBtn: true,
      content: supportsPasswords
        ? strings('cardHomePage.deviceUpgradeTipiOS3', { content: tip })
        : tip,
      // The button "Temporary Password"
      canBtnTxt: supportsPasswords ? strings('cardHomePage.deviceUpgradeTipiOS4') : undefined,
      canBtnOnPress: () => home.pageView.navigate('createTempPwdGuide', { lockInfo: card }),
      confirmBtnTxt: strings('cardHomePage.goToBind'),
      confirmBtnOnPress: () => openRebindingFlow(home, card),
    });
  }
}

function unusableReason({ showType, name }: CardDeviceInfoModel): string {
  switch (showType) {
    case locks.LOCK_INFO_SHOW_TYPE_NOT_CONNECT:
      return strings('cardHomePage.deviceNotConnect', { name });
    case locks.LOCK_INFO_SHOW_TYPE_PHONE_FORBIDDEN:
      return strings('cardHomePage.devicePhoneForbidden', { name });
    case locks.LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN:
      return strings('cardHomePage.deviceUserForbidden', { name });
    default:
      return strings('cardHomePage.deviceNotAuth', { name });
  }
}
