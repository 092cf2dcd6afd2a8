import { appWide } from '@orsel/appwide/AppWideController';
import { requestMicPermission } from '@orsel/cloud/permissions/PermissionUtils';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { CountdownPopup } from '@orsel/framework/manage/CountdownPopup';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observableRef, reaction } from 'mobx';
import { followNextRing } from '../visit/followNextRing';
import { CallTimer, MAX_CALL_S } from './CallTimer';
import { type VideoFailure, VideoLink } from './VideoLink';
import { voices } from './voices';

/** In seconds: a last word can be read for so long. */
export const VIDEO_CLOSE_DELAY_S = 5;

/** Why there is nothing to see any more. */
export interface Ending {
  readonly title: string;
  readonly reason?: string;
}

export const videoFailureTexts: Readonly<Record<VideoFailure, string>> = {
  join: '发起视频通讯失败',
  picture: '与门锁视频通讯超时',
  phone: '手机视频通讯异常',
  lock: '门锁视频通讯异常',
};

/** What a visitor's call and a look at the door have in common: one sees, hears, and can be heard. */
export abstract class DoorVideoStore extends BasePageStore {
  readonly link = new VideoLink(this, {
    onJoined: () => this.onJoined(),
    onPicture: () => this.onPicture(),
    onPulse: () => this.checkTime(),
    onVideoFailure: (what) => {
      // The lock hangs up as well, and the last word stays.
      if (!this.isClosing) {
        this.onVideoFailure(what);
      }
    },
  });
  readonly callTimer = new CallTimer(this, (isLate) => {
    if (isLate) {
      this.endInBackground();
    } else {
      this.onLimit();
    }
  });
  @observableRef accessor ending: Ending | undefined;
  private readonly closingPopup = new CountdownPopup(this);
  private isClosing = false;
  private letPhoneSleep = () => {};
  /** When the app has gone behind others. */
  private hiddenAt = Number.POSITIVE_INFINITY;

  protected abstract readonly purpose: '视频对讲' | '视频监控';

  /** By which the cloud knows it. `type`: 0 a visitor's call, 1 a look at the door. */
  protected abstract readonly record: { readonly type: number; readonly tid: string };

  /** The user doesn't leave by accident. */
  abstract readonly isInCall: boolean;

  constructor(readonly card: CardDeviceInfoModel) {
    super();
  }

  /** The microphone may be used. */
  protected abstract begin(): void;
  protected abstract onVideoFailure(what: VideoFailure): void;
  protected onJoined(): void {}
  protected onPicture(): void {}

  override componentDidMount(): void {
    super.componentDidMount();
    this.addBackKeyListener(() => this.onBackKey());
    followNextRing(this, this.card, {
      canBeReplaced: () => this.canBeReplaced,
      tid: () => (this.record.type === 0 ? this.record.tid : ''),
    });
    this.untilUnmount(
      reaction(
        () => this.isFocused,
        () => this.hideUnlessSeen(),
      ),
    );
    this.beginIfAllowed();
  }

  /** Whoever rings at the door now comes before what the screen shows. */
  protected get canBeReplaced(): boolean {
    return this.ending !== undefined;
  }

  protected onBackKey(): boolean {
    return false;
  }

  private async beginIfAllowed() {
    const isAllowed = await requestMicPermission();
    if (this.isUnmounted) {
      return;
    }
    if (isAllowed) {
      this.letPhoneSleep = this.untilUnmount(appWide().keepScreenOn());
      this.untilUnmount(() => this.reportTime());
      this.begin();
    } else {
      this.offerSettings();
    }
  }

  private offerSettings() {
    return promptToOpenSettings(this.pageView, strings('common.remoteUnlockMicAuthPopContent'), {
      confirmBtnTxt: strings('common.remoteUnlockMicAuthPopConfirmButtonTitle'),
    });
  }

  private reportTime() {
    const { type, tid } = this.record;
    if (this.callTimer.seconds > 0) {
      generalLocks().submitVideoDuration(type, tid, this.callTimer.seconds);
    }
  }

  /** The call has lasted as long as it may. */
  protected onLimit(): void {
    this.closeWithMessage('视频对讲已被中止', '视频对讲限时 3 分钟/次，本次视频对讲已超时');
  }

  /** The picture stays behind the last word, and nobody is heard any more. */
  protected closeWithMessage(headerTitle: string, content: string): void {
    const leave = () => this.pageView.goBack();
    this.isClosing = true;
    this.callTimer.stop();
    this.link.silence();
    this.closingPopup.start(
      VIDEO_CLOSE_DELAY_S,
      (left) => ({
        headerTitle,
        content,
        confirmBtnTxt: `关闭（${left}s）`,
        confirmBtnOnPress: leave,
      }),
      leave,
    );
  }

  /** An iPhone's control centre and its questions only make the app inactive. */
  override onAppStateChanged(): void {
    const isHidden = this.appCurrentState === 'background';
    this.hiddenAt = isHidden ? Date.now() : Number.POSITIVE_INFINITY;
    this.hideUnlessSeen();
  }

  /** Nor is anybody heard who has gone on to another screen. */
  private hideUnlessSeen() {
    this.link.setHidden(this.appCurrentState === 'background' || !this.isFocused);
  }

  /** There no timer runs, and the time of a call that nobody has answered has not even begun. */
  private checkTime() {
    this.callTimer.check();
    if (Date.now() - this.hiddenAt > MAX_CALL_S * 1000) {
      this.endInBackground();
    }
  }

  protected endInBackground(): void {
    this.endVideo({ title: this.purpose, reason: `本次${this.purpose}已结束` });
  }

  /** Nobody sees or hears anything from here on. The first reason counts. */
  @action protected endVideo(ending: Ending): void {
    this.ending ??= ending;
    this.callTimer.stop();
    this.link.end();
    this.letPhoneSleep();
  }

  @actionBound chooseVoice(): void {
    if (this.ending) {
      this.pageView.showHUDMessage(`${this.purpose}已结束`);
      return;
    }
    this.pageView.showActionSheetPopup({
      actions: voices.map(({ title, pitch }) => ({
        title,
        color: pitch === this.link.pitch ? undefined : COLOR.COLOR_333333,
      })),
      actionPress: (index) => this.link.setPitch(voices[index]?.pitch ?? 1),
      cancelText: inChinese.cancel,
    });
  }
}
