import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import type { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { RecordSnapshot } from '@orsel/generallock/snapshots';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { action, observable, runInAction } from 'mobx';

export interface RecordMedia {
  imageUrl: string;
  videoUrl: string;
  /** The record that gets the snapshot as its picture. */
  uploadSnapshotParams?: Omit<RecordSnapshot, 'filepath'>;
}

type LoadState = 'remotePicture' | 'snapshot' | 'empty';

const phone = () => LocalManagerController.getInstance();
const videoDirs = () => AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH;

/**
 * What a record's small picture shows: the one that the lock took or, when that can't be had, the
 * first of its video. A list has many of these, so they work on their own and tell the user nothing:
 * the list's own requests say what is wrong with the network or the session.
 */
export class HttpVideoImageStore implements ResultStore {
  @observable accessor loadState: LoadState = 'empty';
  /** The video's first picture is there, so the video is taken to be there too. */
  @observable accessor hasVideo = false;
  /** A path on the phone. */
  @observable accessor snapshotImageUrl = '';
  /** A picture has been drawn. */
  @observable accessor pressEnable = false;

  private hasEnded = false;

  constructor(private readonly media: RecordMedia) {
    this.loadState = CommonUtils.isEmpty(media.imageUrl) ? 'empty' : 'remotePicture';
  }

  /** Gives back what ends it. */
  start(): () => void {
    this.hasEnded = false;
    if (this.loadState === 'empty') {
      this.loadImageError();
    }
    return () => {
      this.hasEnded = true;
    };
  }

  async loadImageSuccess(): Promise<void> {
    runInAction(() => {
      this.pressEnable = true;
    });
    await this.lookForVideo();
  }

  async loadImageError(): Promise<void> {
    runInAction(() => {
      this.loadState = 'empty';
    });
    if (await this.lookForVideo()) {
      phone().loadSnapshotImage(this, this.media.videoUrl, videoDirs());
    }
  }

  /** The snapshot is there. */
  @action onFinish(response: BaseResponse): void {
    if (this.hasEnded) {
      return;
    }
    const path = response.getData() as string;
    this.snapshotImageUrl = path;
    this.loadState = 'snapshot';
    const { uploadSnapshotParams } = this.media;
    if (uploadSnapshotParams) {
      const snapshot = { ...uploadSnapshotParams, filepath: path };
      GeneralLocalManagerController.getInstance().uploadSnapshotFromVideo(null, snapshot);
    }
  }

  /** The place stays empty; why, stands in the log. */
  onError(): void {}

  @action loadSnapshotImageSuccess(): void {
    this.pressEnable = true;
  }

  @action loadSnapshotImageError(): void {
    this.loadState = 'empty';
  }

  private async lookForVideo(): Promise<boolean> {
    const { videoUrl } = this.media;
    const hasVideo =
      !CommonUtils.isEmpty(videoUrl) && (await phone().recordVideoExist(videoUrl, videoDirs()));
    if (!this.hasEnded) {
      runInAction(() => {
        this.hasVideo = hasVideo;
      });
    }
    return hasVideo && !this.hasEnded;
  }
}
