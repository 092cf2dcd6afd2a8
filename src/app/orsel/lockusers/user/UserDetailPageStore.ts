import { AppWideController } from '@orsel/appwide/AppWideController';
import type { LockUserKey, LockUserRow } from '@orsel/cloud/api/answers/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Loaded } from '@orsel/framework/Loaded';
import { LockPageStore } from '@orsel/framework/lock/LockPageStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable, runInAction, when } from 'mobx';
import type { KeyLook } from '../key/keyLook';
import { LockReading } from '../LockReading';
import { isChanging } from '../lockUserView';
import { isOnItsWay } from '../operationState';
import { RemoteAccess } from './RemoteAccess';
import { readUser, type UserOfLock } from './readUser';
import { passwordTask, phoneTask } from './userTasks';

export class UserDetailPageStore extends LockPageStore {
  readonly name = 'UserDetailPageStore';
  readonly card: CardDeviceInfoModel;
  readonly reading: LockReading<UserOfLock>;
  readonly voiceMessage = new Loaded(this, () =>
    GeneralLocalManagerController.getInstance().getUserVoiceMessage(this.card, this.user),
  );
  readonly access = new RemoteAccess(this);
  /** By which Tolvin locks know this phone. */
  @observable accessor certId = '';

  constructor(private readonly params: ParamsOf<'userDetailPage'>) {
    super();
    const { lockInfo: card } = params;
    this.card = card;
    this.reading = new LockReading<UserOfLock>(this, {
      card,
      ask: () => readUser(card, this.user),
      isAwaited,
    });
  }

  override componentDidMount(): void {
    this.reading.load();
    if (this.isGeneral) {
      this.reLoad();
    } else {
      this.findOwnPhone();
    }
    const isGone = () => this.reading.value !== undefined && !this.reading.value.user;
    this.untilUnmount(when(isGone, () => this.tellGone()));
  }

  /** The web page of voice messages has closed. */
  override reLoad(): void {
    if (this.hasVoiceMessage) {
      this.voiceMessage.load();
    }
  }

  get user(): LockUserRow {
    return this.reading.value?.user ?? this.params.userInfo;
  }

  get isGeneral(): boolean {
    return this.card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General;
  }

  get hasTheme(): boolean {
    const { card } = this;
    const isFor = this.user.currentUser || card.isSupportLockUserRole();
    return this.isGeneral && card.isSupportCustomTheme() && isFor;
  }

  get hasVoiceMessage(): boolean {
    return this.isGeneral && this.card.supportVoiceMessage;
  }

  @actionBound openKey(data: LockUserKey, look: KeyLook): void {
    const { user: userInfo, card: lockInfo, reading } = this;
    this.pageView.navigate('keyDetail', {
      ...look,
      data,
      userInfo,
      lockInfo,
      reloadData: reading.renew,
    });
  }

  @actionBound edit(): void {
    const { user: userInfo, card: lockInfo, reading } = this;
    this.pageView.navigate('editLockUserInfo', { userInfo, lockInfo, reloadData: reading.renew });
  }

  @actionBound openTheme(): void {
    const { user: userInfo, card: lockInfo, pageView } = this;
    if (userInfo.id === 0 && !lockInfo.supportAdminSetTheme) {
      pageView.showHUDMessage(strings('lockUserDetailPage.defaultUserTitle'));
    } else {
      pageView.navigate('customThemeInfoPage', { lockInfo, userInfo });
    }
  }

  @actionBound openVoiceMessage(): void {
    const { user: userInfo, card: lockInfo, pageView } = this;
    const type = webPages.WEB_VIEW_TYPE.USER_VOICE_MSG;
    const { reLoad: reloadData } = pageView;
    pageView.navigate('generalWebviewPage', { lockInfo, userInfo, type, reloadData });
  }

  private async findOwnPhone() {
    const { data } = await AppWideController.getInstance().getCerId(this.card.useKeyType);
    runInAction(() => {
      this.certId = data ?? '';
    });
  }

  private tellGone() {
    this.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('lockUserDetailPage.userWasDeletedTitle'),
      cancelable: false,
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.pageView.goBack(),
    });
  }
}

function isAwaited({ user, detail, tasks }: UserOfLock): boolean {
  return (
    !!user &&
    (isChanging(user) ||
      [...(detail?.mobiles ?? []), ...(detail?.nfcs ?? [])].some(isOnItsWay) ||
      !!phoneTask(tasks, user) ||
      !!passwordTask(tasks, user))
  );
}
