import { isUnanswered } from '@orsel/cloud/rest/requestFailures';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Poll } from '@orsel/framework/Poll';
import type { MonitorStatus } from '@orsel/generallock/doorMonitoring';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { observable } from 'mobx';
import { DoorVideoStore, type Ending, videoFailureTexts } from '../video/DoorVideoStore';
import type { VideoFailure } from '../video/VideoLink';
import { FillLight } from './FillLight';
import { MonitorSession } from './MonitorSession';
import {
  endingForLostStatus,
  endingForRefusal,
  endingOf,
  type MonitorEnding,
} from './monitorEndings';

export interface MonitorParams {
  lockInfo: CardDeviceInfoModel;
  /** True to start with the microphone and the speaker off. */
  closeMicAndSpeaker: boolean;
}

const FAILED = '视频监控失败';

const FIRST_STEP_MS = 2000;

const {
  LOCK_JOINED_ROOM,
  REMOTE_OUTLOOK_LOCK_LIGHT_ON: LIGHT_ON,
  REMOTE_OUTLOOK_LOCK_LIGHT_OFF: LIGHT_OFF,
} = remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

/** Live video from a lock's camera. The lock has to wake up first. */
export class RemoteOptPageStore extends DoorVideoStore {
  readonly name = 'RemoteOptPageStore';
  /** 0: sending the request, 1: waking the lock, 2: waiting for the picture. */
  @observable accessor step = 0;
  protected readonly purpose = '视频监控';
  readonly light = new FillLight(this, () => this.record.tid);

  private hasBegun = false;
  private session: MonitorSession | undefined;
  private readonly statusPoll = new Poll<MonitorStatus | null | undefined>(this, {
    fetch: () => generalLocks().getRemoteVideoLookStatus(this.card, this.record.tid),
    onSuccess: (status) => this.handleStatus(status),
    onFailure: (failure) => this.handleStatusFailure(failure),
    intervalMs: 1000,
  });

  constructor(private readonly params: MonitorParams) {
    super(params.lockInfo);
  }

  get isInCall(): boolean {
    return this.link.hasPicture;
  }

  protected override get canBeReplaced(): boolean {
    return true;
  }

  /** Type 1 is monitoring. */
  protected get record() {
    return { type: 1, tid: this.session?.tid ?? '' };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.light.load(this.card);
  }

  /**
   * Ends the video when the app goes to the background, but not before `begin`: on Android, the microphone
   * prompt also puts the app in the background.
   */
  override onAppStateChanged(): void {
    super.onAppStateChanged();
    if (this.appCurrentState === 'background' && this.hasBegun && !this.ending) {
      this.endInBackground();
    }
  }

  protected override async begin(): Promise<void> {
    this.hasBegun = true;
    this.runAfter(FIRST_STEP_MS, () => {
      this.step ||= 1;
    });
    const request = generalLocks().reqRemoteVideoLook(this.card);
    await this.request(request, {
      onFailure: (failure) => this.fail(endingForRefusal(failure, this.card)),
    });
    // Not in `onSuccess`, which isn't called if the user has left. The camera must be turned off even then.
    const { data } = await request;
    if (data) {
      this.startSession(new MonitorSession(data.tid));
    }
  }

  private startSession(session: MonitorSession) {
    // Turns the camera off when the screen closes, or immediately if it has already closed.
    this.addCleanup(() => session.close());
    if (this.ending) {
      session.close();
    } else if (!this.isUnmounted) {
      this.session = session;
      this.statusPoll.start();
    }
  }

  protected override onJoined(): void {
    this.callTimer.start();
  }

  protected override onPicture(): void {
    this.session?.report(true);
  }

  protected override onVideoFailure(failure: VideoFailure): void {
    this.session?.report(false);
    this.endVideo({ title: FAILED, reason: videoFailureTexts[failure] });
  }

  /** The lock enforces the same time limit and closes the session itself. */
  protected override onLimit(): void {
    this.statusPoll.stop();
    this.session?.markClosed();
    super.onLimit();
  }

  protected override endVideo(ending: Ending): void {
    this.statusPoll.stop();
    this.session?.close();
    super.endVideo(ending);
  }

  private handleStatus(status: MonitorStatus | null | undefined) {
    if (!status) {
      // The lock has not answered yet.
      return;
    }
    const { code } = status;
    if (code === LOCK_JOINED_ROOM) {
      this.join(status);
    } else if (code === LIGHT_ON || code === LIGHT_OFF) {
      this.light.onLightChange(code === LIGHT_ON);
    } else {
      this.fail(endingOf(code));
    }
  }

  private join({ voiceNetToken: token = '', channelName: name = '' }: MonitorStatus) {
    if (!this.link.isOpen) {
      const isAudioOn = !this.params.closeMicAndSpeaker;
      this.step = 2;
      this.link.begin({ token, name });
      this.link.setMicrophone(isAudioOn);
      this.link.setSound(isAudioOn);
    }
  }

  /** Network errors don't end a running video: `link` detects when the phone is disconnected. */
  private handleStatusFailure(failure: BaseException) {
    if (!this.link.hasPicture || !isUnanswered(failure)) {
      this.fail(endingForLostStatus(failure));
    }
  }

  private fail({ title, reason, shouldSkipReport, isClosed }: MonitorEnding) {
    if (isClosed) {
      this.session?.markClosed();
    }
    if (!shouldSkipReport) {
      this.session?.report(false);
    }
    this.endVideo({ title: title ?? FAILED, reason });
  }
}
