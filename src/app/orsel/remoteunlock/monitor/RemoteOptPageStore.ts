import { isUnanswered } from '@orsel/cloud/rest/unanswered';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Poll } from '@orsel/framework/Poll';
import type { MonitorStatus } from '@orsel/generallock/doorMonitoring';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { observable } from 'mobx';
import { DoorVideoStore, type Ending, videoFailureTexts } from '../video/DoorVideoStore';
import type { VideoFailure } from '../video/VideoLink';
import { MonitorSession } from './MonitorSession';
import {
  endingForLostStatus,
  endingForRefusal,
  endingOf,
  type MonitorEnding,
} from './monitorEndings';
import { ScreenLight } from './ScreenLight';

export interface MonitorParams {
  lockInfo: CardDeviceInfoModel;
  /** Neither side hears the other at first. */
  closeMicAndSpeaker: boolean;
}

const FAILED = '视频监控失败';

/** In milliseconds: after that it is for the lock to answer. */
const CLOUD_STEP_MS = 2000;

const {
  LOCK_JOINED_ROOM,
  REMOTE_OUTLOOK_LOCK_LIGHT_ON: LIGHT_ON,
  REMOTE_OUTLOOK_LOCK_LIGHT_OFF: LIGHT_OFF,
} = remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

/** Shows the door through the camera of a lock, which has to wake up first. */
export class RemoteOptPageStore extends DoorVideoStore {
  readonly name = 'RemoteOptPageStore';
  /** 0 the cloud is asked, 1 the lock wakes up, 2 the picture is on its way. */
  @observable accessor step = 0;
  protected readonly purpose = '视频监控';
  readonly light = new ScreenLight(this, () => this.record.tid);

  private hasBegun = false;
  private session: MonitorSession | undefined;
  private readonly statusPoll = new Poll<MonitorStatus | null | undefined>(this, {
    fetch: () => generalLocks().getRemoteVideoLookStatus(this.card, this.record.tid),
    onSuccess: (statusPoll) => this.handleStatus(statusPoll),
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

  protected get record() {
    return { type: 1, tid: this.session?.tid ?? '' };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.light.loadSupport(this.card);
  }

  /** Nobody watches from behind other apps. Before it begins, the phone may only ask for its microphone. */
  override onAppStateChanged(): void {
    super.onAppStateChanged();
    if (this.appCurrentState === 'background' && this.hasBegun && !this.ending) {
      this.endInBackground();
    }
  }

  protected override async begin(): Promise<void> {
    this.hasBegun = true;
    this.runAfter(CLOUD_STEP_MS, () => {
      this.step ||= 1;
    });
    const question = generalLocks().reqRemoteVideoLook(this.card);
    await this.request(question, {
      onFailure: (failure) => this.fail(endingForRefusal(failure, this.card)),
    });
    const { data } = await question;
    if (data) {
      this.startSession(new MonitorSession(data.tid));
    }
  }

  private startSession(look: MonitorSession) {
    // At once for a user who has not waited: the lock would show the door to nobody.
    this.untilUnmount(() => look.close());
    if (this.ending) {
      look.close();
    } else if (!this.isUnmounted) {
      this.session = look;
      this.statusPoll.start();
    }
  }

  protected override onJoined(): void {
    this.callTimer.start();
  }

  protected override onPicture(): void {
    this.session?.report(true);
  }

  protected override onVideoFailure(what: VideoFailure): void {
    this.session?.report(false);
    this.endVideo({ title: FAILED, reason: videoFailureTexts[what] });
  }

  /** The lock keeps the time as well, and ends the look itself. */
  protected override onLimit(): void {
    this.statusPoll.stop();
    this.session?.recordClosed();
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
    if (!this.link.hasBegun) {
      const isHeard = !this.params.closeMicAndSpeaker;
      this.step = 2;
      this.link.begin({ token, name });
      this.link.setMicrophone(isHeard);
      this.link.setSound(isHeard);
    }
  }

  /** A picture that comes all the same goes on: the link itself knows when the phone is cut off. */
  private handleStatusFailure(failure: BaseException) {
    if (!this.link.hasPicture || !isUnanswered(failure)) {
      this.fail(endingForLostStatus(failure));
    }
  }

  private fail({ title, reason, isNoFailure, isClosed }: MonitorEnding) {
    if (isClosed) {
      this.session?.recordClosed();
    }
    if (!isNoFailure) {
      this.session?.report(false);
    }
    this.endVideo({ title: title ?? FAILED, reason });
  }
}
