import { isUnanswered } from '@orsel/cloud/rest/unanswered';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Poll } from '@orsel/framework/Poll';
import type { LookStatus } from '@orsel/generallock/doorMonitoring';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { observable } from 'mobx';
import { breakdowns, DoorVideoStore, type Ending } from '../video/DoorVideoStore';
import type { Breakdown } from '../video/VideoLink';
import { Look } from './MonitorSession';
import { endingOf, type LookEnding, whyLost, whyRefused } from './monitorEndings';
import { ScreenLight } from './ScreenLight';

export interface LookParams {
  lockInfo: CardDeviceInfoModel;
  /** Neither side hears the other at first. */
  closeMicAndSpeaker: boolean;
}

const FAILED = '视频监控失败';

/** In milliseconds: after that it is for the lock to answer. */
const TO_LOCK = 2000;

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
  private look: Look | undefined;
  private readonly status = new Poll<LookStatus | null | undefined>(this, {
    ask: () => generalLocks().getRemoteVideoLookStatus(this.card, this.record.tid),
    take: (status) => this.hear(status),
    onFailure: (failure) => this.lose(failure),
    gap: 1000,
  });

  constructor(private readonly params: LookParams) {
    super(params.lockInfo);
  }

  get isInCall(): boolean {
    return this.link.hasPicture;
  }

  protected override get givesWay(): boolean {
    return true;
  }

  protected get record() {
    return { type: 1, tid: this.look?.tid ?? '' };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.light.findOut(this.card);
  }

  /** Nobody watches from behind other apps. Before it begins, the phone may only ask for its microphone. */
  override onAppStateChanged(): void {
    super.onAppStateChanged();
    if (this.appCurrentState === 'background' && this.hasBegun && !this.ending) {
      this.endUnseen();
    }
  }

  protected override async begin(): Promise<void> {
    this.hasBegun = true;
    this.after(TO_LOCK, () => {
      this.step ||= 1;
    });
    const question = generalLocks().reqRemoteVideoLook(this.card);
    await this.request(question, {
      onFailure: (failure) => this.fail(whyRefused(failure, this.card)),
    });
    const { data } = await question;
    if (data) {
      this.follow(new Look(data.tid));
    }
  }

  private follow(look: Look) {
    // At once for a user who has not waited: the lock would show the door to nobody.
    this.untilUnmount(() => look.close());
    if (this.ending) {
      look.close();
    } else if (!this.hasEnded) {
      this.look = look;
      this.status.start();
    }
  }

  protected override onJoined(): void {
    this.time.start();
  }

  protected override onPicture(): void {
    this.look?.report(true);
  }

  protected override onBroken(what: Breakdown): void {
    this.look?.report(false);
    this.conclude({ title: FAILED, reason: breakdowns[what] });
  }

  /** The lock keeps the time as well, and ends the look itself. */
  protected override onLimit(): void {
    this.status.stop();
    this.look?.noteClosed();
    super.onLimit();
  }

  protected override conclude(ending: Ending): void {
    this.status.stop();
    this.look?.close();
    super.conclude(ending);
  }

  private hear(status: LookStatus | null | undefined) {
    if (!status) {
      // The lock has not answered yet.
      return;
    }
    const { code } = status;
    if (code === LOCK_JOINED_ROOM) {
      this.join(status);
    } else if (code === LIGHT_ON || code === LIGHT_OFF) {
      this.light.hear(code === LIGHT_ON);
    } else {
      this.fail(endingOf(code));
    }
  }

  private join({ voiceNetToken: token = '', channelName: name = '' }: LookStatus) {
    if (!this.link.hasBegun) {
      const isHeard = !this.params.closeMicAndSpeaker;
      this.step = 2;
      this.link.begin({ token, name });
      this.link.setMicrophone(isHeard);
      this.link.setSound(isHeard);
    }
  }

  /** A picture that comes all the same goes on: the link itself knows when the phone is cut off. */
  private lose(failure: BaseException) {
    if (!this.link.hasPicture || !isUnanswered(failure)) {
      this.fail(whyLost(failure));
    }
  }

  private fail({ title, reason, isNoFailure, isClosed }: LookEnding) {
    if (isClosed) {
      this.look?.noteClosed();
    }
    if (!isNoFailure) {
      this.look?.report(false);
    }
    this.conclude({ title: title ?? FAILED, reason });
  }
}
