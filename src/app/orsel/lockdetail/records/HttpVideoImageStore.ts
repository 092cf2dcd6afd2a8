import { downloadVideoThumbnail } from '@orsel/appwide/media';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { RecordSnapshot } from '@orsel/generallock/snapshots';
import { actionBound, observable, runInAction } from 'mobx';

export interface RecordMedia {
  imageUrl: string;
  videoUrl: string;
  /** If the lock's picture is missing, the video's first frame is uploaded as the picture of this record. */
  uploadSnapshotParams?: Omit<RecordSnapshot, 'filepath' | 'imageUrl'>;
}

type LoadState = 'remotePicture' | 'snapshot' | 'empty';

/** Loads the thumbnail of a record: the lock's picture or, if that fails, the first frame of the video. */
export class HttpVideoImageStore {
  @observable accessor loadState: LoadState;
  /** True once the video's first frame has been loaded. */
  @observable accessor hasVideo = false;
  /** Path of a local file. */
  @observable accessor snapshotImageUrl = '';
  /** True once a picture is visible. */
  @observable accessor pressEnable = false;

  private isStopped = false;

  constructor(private readonly media: RecordMedia) {
    this.loadState = this.firstState;
  }

  private get firstState(): LoadState {
    return CommonUtils.isEmpty(this.media.imageUrl) ? 'empty' : 'remotePicture';
  }

  /** Returns a function that stops loading. */
  start(): () => void {
    this.isStopped = false;
    this.load();
    return () => {
      this.isStopped = true;
    };
  }

  @actionBound load(): void {
    this.loadState = this.firstState;
    if (this.loadState === 'empty') {
      this.loadImageError();
    }
  }

  /** Called when the lock's picture has loaded. Checks whether there is a video too. */
  @actionBound loadImageSuccess(): Promise<unknown> {
    this.pressEnable = true;
    return this.fetchVideoSnapshot();
  }

  /** Called if the lock's picture is missing. Shows the video's first frame instead. */
  @actionBound async loadImageError(): Promise<void> {
    this.loadState = 'empty';
    const path = await this.fetchVideoSnapshot();
    if (!path || this.isStopped) {
      return;
    }
    runInAction(() => {
      this.snapshotImageUrl = path;
      this.loadState = 'snapshot';
    });
    const { uploadSnapshotParams, imageUrl } = this.media;
    if (uploadSnapshotParams) {
      const snapshot = { ...uploadSnapshotParams, filepath: path, imageUrl };
      generalLocks().uploadSnapshotFromVideo(snapshot);
    }
  }

  @actionBound loadSnapshotImageSuccess(): void {
    this.pressEnable = true;
  }

  @actionBound loadSnapshotImageError(): void {
    this.loadState = 'empty';
  }

  /** Returns the local path of the video's first frame. */
  private async fetchVideoSnapshot(): Promise<string | undefined> {
    const { videoUrl } = this.media;
    const path = CommonUtils.isEmpty(videoUrl) ? undefined : await downloadVideoThumbnail(videoUrl);
    if (!this.isStopped) {
      runInAction(() => {
        this.hasVideo = path !== undefined;
      });
    }
    return path;
  }
}
