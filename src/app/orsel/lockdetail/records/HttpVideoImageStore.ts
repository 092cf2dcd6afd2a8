import { downloadVideoThumbnail } from '@orsel/appwide/media';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { RecordSnapshot } from '@orsel/generallock/snapshots';
import { actionBound, observable, runInAction } from 'mobx';

export interface RecordMedia {
  imageUrl: string;
  videoUrl: string;
  /** The record that gets the snapshot as its picture. */
  uploadSnapshotParams?: Omit<RecordSnapshot, 'filepath'>;
}

type LoadState = 'remotePicture' | 'snapshot' | 'empty';

/**
 * What a record's small picture shows: the one that the lock took or, when that can't be had, the
 * first of its video. A list has many of these, so they work on their own and tell the user nothing:
 * the list's own requests say what is wrong with the network or the session.
 */
export class HttpVideoImageStore {
  @observable accessor loadState: LoadState;
  /** The video's first picture is there, so the video is taken to be there too. */
  @observable accessor hasVideo = false;
  /** A path on the phone. */
  @observable accessor snapshotImageUrl = '';
  /** A picture has been drawn. */
  @observable accessor pressEnable = false;

  private hasEnded = false;

  constructor(private readonly media: RecordMedia) {
    this.loadState = this.firstState;
  }

  private get firstState(): LoadState {
    return CommonUtils.isEmpty(this.media.imageUrl) ? 'empty' : 'remotePicture';
  }

  /** Gives back what ends it. */
  start(): () => void {
    this.hasEnded = false;
    this.load();
    return () => {
      this.hasEnded = true;
    };
  }

  /** Once more when the network is back and nothing could be had without it. */
  @actionBound load(): void {
    this.loadState = this.firstState;
    if (this.loadState === 'empty') {
      this.loadImageError();
    }
  }

  @actionBound loadImageSuccess(): Promise<unknown> {
    this.pressEnable = true;
    return this.fetchVideoSnapshot();
  }

  @actionBound async loadImageError(): Promise<void> {
    this.loadState = 'empty';
    const path = await this.fetchVideoSnapshot();
    if (!path || this.hasEnded) {
      return;
    }
    runInAction(() => {
      this.snapshotImageUrl = path;
      this.loadState = 'snapshot';
    });
    const { uploadSnapshotParams } = this.media;
    if (uploadSnapshotParams) {
      const snapshot = { ...uploadSnapshotParams, filepath: path };
      generalLocks().uploadSnapshotFromVideo(snapshot);
    }
  }

  @actionBound loadSnapshotImageSuccess(): void {
    this.pressEnable = true;
  }

  @actionBound loadSnapshotImageError(): void {
    this.loadState = 'empty';
  }

  /** Gives the path of its first picture. */
  private async fetchVideoSnapshot(): Promise<string | undefined> {
    const { videoUrl } = this.media;
    const path = CommonUtils.isEmpty(videoUrl) ? undefined : await downloadVideoThumbnail(videoUrl);
    if (!this.hasEnded) {
      runInAction(() => {
        this.hasVideo = path !== undefined;
      });
    }
    return path;
  }
}
