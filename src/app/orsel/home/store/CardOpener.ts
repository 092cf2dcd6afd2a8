import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isLock, isSanitizer } from '@orsel/devices/cardKinds';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { appKnows, offerNewerApp } from '@orsel/framework/appversion/appUpgradeCheck';
import { openBindingRoadAgain } from '@orsel/framework/devices/openBindingFlow';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { isAtDoor } from '@orsel/framework/lock/doorScreens';
import { LockFeatures } from '@orsel/framework/lock/features/LockFeatures';
import { strings } from '@orsel/i18n/strings';
import { homeCardOf, isOpen, mustBeAddedAgain, quickFeatureOf } from './cardRules';
import { type HomeStoreWithDevices, lacksProfile } from './HomeStoreWithDevices';

const { Tolvin_B3 } = deviceProfile.DEVICE_PROFILE.DeviceModel;

/** What a device is opened for: its own screen, its quick feature, or the visitor at its door. */
export const JumpType = {
  JUMP_TYPE_TO_DEVICE_DETAIL_PAGE: 0,
  JUMP_TYPE_TO_DEVICE_FEATURE_PAGE: 1,
  JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE: 2,
} as const;

const quickCodeOf = (card: CardDeviceInfoModel) =>
  quickFeatureOf(homeCardOf(card) ?? {})?.code ?? '';

/** The way from a card to what it stands for. */
export class CardOpening {
  readonly features: LockFeatures;
  private opening?: CardDeviceInfoModel;

  constructor(private readonly home: HomeStoreWithDevices) {
    this.features = new LockFeatures(home);
  }

  /** Opens the device once this app is known to be new enough for it. `jumpType`: a `JumpType`. */
  async checkIsSupportDevice(
    card: CardDeviceInfoModel | undefined,
    jumpType: number,
  ): Promise<void> {
    if (!card) {
      return;
    }
    this.opening = card;
    if (
      jumpType === JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE &&
      quickCodeOf(card) === 'BleUnlock'
    ) {
      await this.unlockOverBluetooth(card);
      return;
    }
    const { home } = this;
    const wasInFront = home.isInFront;
    const profile = await home.whileLoading(cards().getDeviceProfileByDeviceInfoImpl(card), {
      isSeenEverywhere: true,
    });
    const isVisitor = jumpType === JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE;
    // Only a visitor is worth an interruption, but not of another one.
    const isInTheWay = isVisitor ? isAtDoor() : wasInFront && !home.isInFront;
    if (this.isOverFor(card) || isInTheWay) {
      return;
    }
    if (!profile) {
      home.pageView.showWhereverSeen({
        content: strings('cardHomePage.resourceLoadFailPopContent'),
        confirmBtnTxt: strings('common.backTxt'),
        cancelable: false,
      });
    } else if (!appKnows(profile.MinAppVersion)) {
      this.tellAppIsTooOld(card, jumpType);
    } else if (isVisitor) {
      this.gotoRemoteUnlockCheck(card);
    } else {
      const whole = lacksProfile(card) ? await this.onceKnown(card) : card;
      if (whole) {
        this.openAs(whole, jumpType, profile);
      }
    }
  }

  /** What the device can do could not be had with the last list; the next one may bring it. */
  private async onceKnown(card: CardDeviceInfoModel): Promise<CardDeviceInfoModel | undefined> {
    const { home } = this;
    await home.whileLoading(home.followDevices());
    if (home.isLeft || this.isOverFor(card)) {
      return undefined;
    }
    return home.deviceList.find(({ sn }) => sn === card.sn) ?? card;
  }

  private openAs(card: CardDeviceInfoModel, jumpType: number, profile: DeviceProfile) {
    if (jumpType === JumpType.JUMP_TYPE_TO_DEVICE_FEATURE_PAGE) {
      this.features.open(card, quickCodeOf(card));
    } else if (mustBeAddedAgain(card) && this.home.isInFront) {
      this.offerToAddAgain(card);
    } else {
      this.toDeviceDetailPage(card, profile);
    }
  }

  /** The phone does this alone. So it waits for no network, and an unknown profile forbids nothing. */
  private async unlockOverBluetooth(card: CardDeviceInfoModel) {
    const profile = await cards().getKeptDeviceProfile(card);
    if (this.isOverFor(card)) {
      return;
    }
    if (appKnows(profile?.MinAppVersion)) {
      this.features.open(card, 'BleUnlock');
    } else {
      offerNewerApp(this.home);
    }
  }

  /** The user has gone, doesn't want to wait, or has pressed another card since. */
  private isOverFor(card: CardDeviceInfoModel): boolean {
    return this.home.hasEnded || this.home.ways.isGivenUp || this.opening !== card;
  }

  private tellAppIsTooOld(card: CardDeviceInfoModel, jumpType: number) {
    if (jumpType !== JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE) {
      offerNewerApp(this.home);
      return;
    }
    const deviceName = card.name || strings('cardHomePage.smartLockTxt');
    offerNewerApp(this.home, {
      content: strings('cardHomePage.receiveUnlockRequestTip', { deviceName }),
      confirmBtnTxt: strings('cardHomePage.updateBtnTxt'),
    });
  }

  private toDeviceDetailPage(card: CardDeviceInfoModel, deviceProfile: DeviceProfile) {
    const { pageView } = this.home;
    if (isSanitizer(card)) {
      pageView.navigate('sanitizerDetailPage', { deviceInfo: card, deviceProfile });
    } else if (isLock(card) && this.mayUse(card)) {
      pageView.navigate('lockDetailPage', { lockInfo: card });
    }
  }

  /** Whether this user may use the lock with this phone; if not, they read why. */
  mayUse(card: CardDeviceInfoModel): boolean {
    if (!isOpen(card)) {
      this.home.pageView.showWhereverSeen({
        content: whyClosed(card),
        confirmBtnTxt: strings('common.confirmTxt'),
      });
    }
    return isOpen(card);
  }

  private gotoRemoteUnlockCheck(card: CardDeviceInfoModel) {
    card.useKeyType = card.connectType;
    const { lockSn, name: lockName } = card;
    this.home.pageView.navigate('remoteUnlock', { lockSn, lockName, lockInfo: card, fromPage: 1 });
  }

  // Locks whose binding the phone supports no longer

  /** For the mark on the lock's card. */
  async showBindingTip(card: CardDeviceInfoModel): Promise<void> {
    const isWanted = await askWhether(this.home.pageView, {
      headerTitle: strings('cardHomePage.deviceUpgradeComplete'),
      content: isiOS()
        ? strings('cardHomePage.deviceUpgradeTipiOS')
        : strings('cardHomePage.deviceUpgradeTipAndroid'),
      canBtnTxt: strings('cardHomePage.deviceUpgradeLater'),
      confirmBtnTxt: strings('cardHomePage.deviceUpgradeNow'),
    });
    if (isWanted) {
      await openBindingRoadAgain(this.home, card);
    }
  }

  private offerToAddAgain(card: CardDeviceInfoModel) {
    const { home } = this;
    const { deviceModel } = card;
    const tip = strings('cardHomePage.deviceUpgradeTipiOS2');
    // A B3 lock knows no temporary passwords.
    const hasPasswords = deviceModel !== Tolvin_B3;
    home.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      showCloseBtn: true,
      content: hasPasswords ? strings('cardHomePage.deviceUpgradeTipiOS3', { content: tip }) : tip,
      canBtnTxt: hasPasswords ? strings('cardHomePage.deviceUpgradeTipiOS4') : undefined,
      canBtnOnPress: () => home.pageView.navigate('createTempPwdGuide', { lockInfo: card }),
      confirmBtnTxt: strings('cardHomePage.goToBind'),
      confirmBtnOnPress: () => openBindingRoadAgain(home, card),
    });
  }
}

function whyClosed({ showType, name }: CardDeviceInfoModel): string {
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
