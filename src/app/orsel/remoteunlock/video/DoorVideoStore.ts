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
import { listenForNextVisitor } from '../visit/listenForNextVisitor';
import { CallTimer, MAX_CALL_S } from './CallTimer';
import { type VideoFailure, VideoLink } from './VideoLink';
import { voices } from './voices';

/** How long the final message stays on the screen. */
export const VIDEO_CLOSE_DELAY_S = 5;

/** Why there is no video any more. */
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

/** Base for the stores of video calls and monitoring. Handles video, sound and microphone. */
export abstract class DoorVideoStore extends BasePageStore {
  readonly link = new VideoLink(this, {
    onJoined: () => this.onJoined(),
    onPicture: () => this.onPicture(),
    onHeartbeat: () => this.checkTime(),
    onVideoFailure: (failure) => {
      // When the app ends a call, the lock hangs up too. That isn't a failure.
      if (!this.isScreenClosing) {
        this.onVideoFailure(failure);
      }
    },
  });
  readonly callTimer = new CallTimer(this, (isLate) => {
    // The timer is late if the phone was suspended in the background.
    if (isLate) {
      this.endInBackground();
    } else {
      this.onLimit();
    }
  });
  @observableRef accessor ending: Ending | undefined;
  private readonly closingPopup = new CountdownPopup(this);
  /** True while the final message is shown, just before the screen closes. */
  private isScreenClosing = false;
  private allowScreenOff = () => {};
  private wentToBackgroundAt = Number.POSITIVE_INFINITY;

  protected abstract readonly purpose: '视频对讲' | '视频监控';

  /** Identifies the video in the cloud. `type`: 0 for a visitor's call, 1 for monitoring. */
  protected abstract readonly record: { readonly type: number; readonly tid: string };

  /** While true, there is no back button, so that the user can't leave by accident. */
  abstract readonly isInCall: boolean;

  constructor(readonly card: CardDeviceInfoModel) {
    super();
  }

  /** Called when the user has allowed the microphone. */
  protected abstract begin(): void;
  protected abstract onVideoFailure(failure: VideoFailure): void;
  protected onJoined(): void {}
  protected onPicture(): void {}

  override componentDidMount(): void {
    super.componentDidMount();
    this.addBackKeyListener(() => this.onBackKey());
    listenForNextVisitor(this, this.card, {
      canBeReplaced: () => this.canBeReplaced,
      // Monitoring has no visitor.
      tid: () => (this.record.type === 0 ? this.record.tid : ''),
    });
    this.addCleanup(
      reaction(
        () => this.isFocused,
        () => this.updateHidden(),
      ),
    );
    this.beginIfAllowed();
  }

  /** True if the screen of a visitor at another door may replace this one. */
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
      this.allowScreenOff = this.addCleanup(appWide().keepScreenOn());
      this.addCleanup(() => this.reportDuration());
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

  private reportDuration() {
    const { type, tid } = this.record;
    if (this.callTimer.seconds > 0) {
      generalLocks().submitVideoDuration(type, tid, this.callTimer.seconds);
    }
  }

  protected onLimit(): void {
    this.showMessageAndGoBack('视频对讲已被中止', '视频对讲限时 3 分钟/次，本次视频对讲已超时');
  }

  /** Mutes the call and shows a message over the picture, then closes the screen. */
  protected showMessageAndGoBack(headerTitle: string, content: string): void {
    const leave = () => this.pageView.goBack();
    this.isScreenClosing = true;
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

  /** Ignores the inactive state, which the iOS Control Centre and permission prompts cause. */
  override onAppStateChanged(): void {
    const isInBackground = this.appCurrentState === 'background';
    this.wentToBackgroundAt = isInBackground ? Date.now() : Number.POSITIVE_INFINITY;
    this.updateHidden();
  }

  private updateHidden() {
    this.link.setHidden(this.appCurrentState === 'background' || !this.isFocused);
  }

  /**
   * Enforces the time limit in the background, where timers are suspended. The video's heartbeat continues
   * there and calls this function every two seconds.
   */
  private checkTime() {
    this.callTimer.enforceLimit();
    // `callTimer` doesn't run before the user takes a call, so the time in the background is limited too.
    if (Date.now() - this.wentToBackgroundAt > MAX_CALL_S * 1000) {
      this.endInBackground();
    }
  }

  /** Ends the video because the app was in the background. */
  protected endInBackground(): void {
    this.endVideo({ title: this.purpose, reason: `本次${this.purpose}已结束` });
  }

  /** Ends the video at once. The screen stays open and shows the reason. */
  @action protected endVideo(ending: Ending): void {
    this.ending ??= ending;
    this.callTimer.stop();
    this.link.end();
    this.allowScreenOff();
  }

  @actionBound chooseVoice(): void {
    if (this.ending) {
      this.pageView.showHUDMessage(`${this.purpose}已结束`);
      return;
    }
    this.pageView.showActionSheetPopup({
      actions: voices.map(({ title, pitch }) => ({
        title,
        // The default color, blue, marks the current voice.
        color: pitch === this.link.pitch ? undefined : COLOR.COLOR_333333,
      })),
      actionPress: (index) => this.link.setPitch(voices[index]?.pitch ?? 1),
      cancelText: inChinese.cancel,
    });
  }
}
