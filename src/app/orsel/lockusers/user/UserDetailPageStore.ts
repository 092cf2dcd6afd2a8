import { appWide } from '@orsel/appwide/AppWideController';
import type { LockUserKey, LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { webPages } from '@orsel/foundation/constants/webPages';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { Loadable } from '@orsel/framework/Loadable';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { hasPendingUserChange } from '@orsel/framework/lock/lockUserView';
import { isOperationPending } from '@orsel/framework/lock/suspensionState';
import type { ParamsOf } from '@orsel/framework/routes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable, runInAction, when } from 'mobx';
import type { KeyTypeLabel } from '../key/keyLabels';
import { AccessSettings } from './AccessSettings';
import { fetchUserData, type LockUserData } from './fetchUserData';
import { findPasswordTask, findPhoneTask } from './userTasks';

export class UserDetailPageStore extends BasePageStore {
  readonly name = 'UserDetailPageStore';
  readonly card: CardDeviceInfoModel;
  readonly liveData: LiveLockData<LockUserData>;
  readonly voiceMessage = new Loadable(this, () =>
    generalLocks().getUserVoiceMessage(this.card, this.user),
  );
  readonly access = new AccessSettings(this);
  /** Identifies this phone on Tolvin locks. Empty until loaded. */
  @observable accessor certId = '';

  constructor(private readonly params: ParamsOf<'userDetailPage'>) {
    super();
    const { lockInfo: card } = params;
    this.card = card;
    // Suppresses the toast. After a failure, the row just stays empty.
    this.voiceMessage.hasFailureView = true;
    this.liveData = new LiveLockData<LockUserData>(this, {
      card,
      fetch: () => {
        if (this.supportsVoiceMessage) {
          this.voiceMessage.load();
        }
        return fetchUserData(card, this.user);
      },
      isPending,
    });
  }

  override componentDidMount(): void {
    this.liveData.load();
    if (!this.isGeneral) {
      this.loadCertId();
    }
    const isGone = () => this.liveData.value !== undefined && !this.liveData.value.user;
    this.addCleanup(when(isGone, () => this.showUserDeleted()));
  }

  get user(): LockUserRow {
    return this.liveData.value?.user ?? this.params.userInfo;
  }

  get isGeneral(): boolean {
    return this.card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General;
  }

  get canOpenTheme(): boolean {
    const { card } = this;
    // On locks with user roles, administrators can also set the themes of other users. The next screen checks
    // the role.
    const isAllowed = this.user.currentUser || card.isSupportLockUserRole();
    return this.isGeneral && card.isSupportCustomTheme() && isAllowed;
  }

  get supportsVoiceMessage(): boolean {
    return this.isGeneral && this.card.supportVoiceMessage;
  }

  @actionBound openKey(data: LockUserKey, label: KeyTypeLabel): void {
    const { user: userInfo, card: lockInfo } = this;
    this.pageView.navigate('keyDetail', { ...label, data, userInfo, lockInfo });
  }

  @actionBound edit(): void {
    const { user: userInfo, card: lockInfo } = this;
    this.pageView.navigate('editLockUserInfo', { userInfo, lockInfo });
  }

  @actionBound openTheme(): void {
    const { user: userInfo, card: lockInfo, pageView } = this;
    // ID 0 is the lock's default user, who can set themes only on some locks.
    if (userInfo.id === 0 && !lockInfo.supportAdminSetTheme) {
      pageView.showHUDMessage(strings('lockUserDetailPage.defaultUserTitle'));
    } else {
      pageView.navigate('customThemeInfoPage', { lockInfo, userInfo });
    }
  }

  @actionBound openVoiceMessage(): void {
    const { user: userInfo, card: lockInfo, pageView } = this;
    const type = webPages.WEB_VIEW_TYPE.USER_VOICE_MSG;
    pageView.navigate('generalWebviewPage', { lockInfo, userInfo, type });
  }

  private async loadCertId() {
    const { data } = await appWide().getCerId(this.card.useKeyType);
    runInAction(() => {
      this.certId = data ?? '';
    });
  }

  private showUserDeleted() {
    showPopupAndGoBack(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('lockUserDetailPage.userWasDeletedTitle'),
    });
  }
}

function isPending({ user, detail, tasks }: LockUserData): boolean {
  return (
    !!user &&
    (hasPendingUserChange(user) ||
      [...(detail?.mobiles ?? []), ...(detail?.nfcs ?? [])].some(isOperationPending) ||
      !!findPhoneTask(tasks, user) ||
      !!findPasswordTask(tasks, user))
  );
}
