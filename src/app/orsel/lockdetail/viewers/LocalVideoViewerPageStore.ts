import { appWide } from '@orsel/appwide/AppWideController';
import { requestPhotoPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import type { ParamsOf, ViewerRecord } from '@orsel/framework/routes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { actionBound, observable, observableRef } from 'mobx';
import { savePicture, sharePicture } from './exportPicture';
import { type QuarterTurn, quarterTurn } from './snapRotation';

type NextAction = 'play' | 'save' | 'share';

/** A video that is being downloaded, and what to do with it afterwards. */
interface Task {
  readonly record: ViewerRecord;
  readonly nextAction: NextAction;
}

/** State of the video that the user has started. All other slides show the picture of their record. */
type Clip = { readonly record: ViewerRecord } & (
  | { readonly videoStatus: 'downloading' | 'failed' }
  | { readonly videoStatus: 'playing'; readonly videoLocalPath: string }
);

/** `showVideoPlayView` passes no list of videos. It has no callers at present. */
const emptyParams = { videoDatas: [], currentIndex: 0, configInfo: undefined };

export class LocalVideoViewerPageStore extends BasePageStore {
  readonly name = 'LocalVideoViewerPageStore';

  readonly videoDatas: readonly ViewerRecord[];
  /** Rotation of the lock's pictures. */
  readonly rotation: QuarterTurn;
  @observable accessor currentIndex: number;
  @observableRef accessor clip: Clip | undefined;
  /** The pending download. Until it ends, presses on other videos, "save" and "share" are ignored. */
  private task: Task | undefined;

  constructor(params: ParamsOf<'videoViewer'>) {
    super();
    const { videoDatas, currentIndex, configInfo } = 'videoDatas' in params ? params : emptyParams;
    this.videoDatas = videoDatas;
    this.currentIndex = currentIndex;
    this.rotation = quarterTurn(configInfo);
  }

  get current(): ViewerRecord | undefined {
    return this.videoDatas[this.currentIndex];
  }

  @actionBound showSlide(index: number): void {
    this.currentIndex = index;
  }

  /**
   * Called at the end of a video, and when the user starts to drag the slides. A video that is still being
   * downloaded doesn't start any more. Downloads for saving or sharing continue.
   */
  @actionBound stopPlaying(): void {
    this.clip = undefined;
    if (this.task?.nextAction === 'play') {
      this.task = undefined;
    }
  }

  @actionBound startPlayVideo(record: ViewerRecord): void {
    if (!this.task && record.videoUrl) {
      this.clip = { record, videoStatus: 'downloading' };
      this.fetchVideo({ record, nextAction: 'play' }, record.videoUrl);
    }
  }

  async save(): Promise<void> {
    if (await requestPhotoPermission()) {
      await this.shareOrSaveFile('save');
    } else if (!this.isUnmounted) {
      this.promptForPermission();
    }
  }

  /** Exports the record's video or, if it has none, its picture. */
  async shareOrSaveFile(nextAction: 'save' | 'share'): Promise<void> {
    const record = this.current;
    if (this.task || !record) {
      return;
    }
    if (record.videoUrl) {
      await this.fetchVideo({ record, nextAction }, record.videoUrl);
    } else if (record.imageUrl) {
      await (nextAction === 'save' ? savePicture : sharePicture)(record, this.rotation);
    }
  }

  private async fetchVideo(task: Task, videoUrl: string) {
    this.task = task;
    const video = appWide().fetchVideo(videoUrl);
    // Only waits: a failed download doesn't reject, and `request` handles it below.
    await video;
    // A cancelled task ends here, because `request` would show its error.
    if (this.task === task) {
      await this.request(video, {
        onSuccess: (path) => this.onDownloaded(task, path),
        onFailure: () => {
          this.task = undefined;
          this.clip = { record: task.record, videoStatus: 'failed' };
        },
        // If the record's slide is still visible, it shows the error itself.
        shouldSkipToast: task.record === this.current,
      });
    }
  }

  private onDownloaded({ record, nextAction }: Task, path: string) {
    const showMessage = (key: StringKey) => () => this.pageView.showHUDMessage(strings(key));
    this.task = undefined;
    if (nextAction === 'play') {
      this.clip = { record, videoStatus: 'playing', videoLocalPath: path };
    } else if (nextAction === 'save') {
      this.request(appWide().saveToPhoto(path, 'video'), {
        onSuccess: showMessage('localVideoViewerPage.saveSuccessTitle'),
        onFailure: showMessage('localVideoViewerPage.saveFailedTitle'),
      });
    } else {
      const showFailure = showMessage('localVideoViewerPage.shareFailedTitle');
      this.request(appWide().shareFile(path), { onFailure: showFailure });
    }
  }

  private promptForPermission() {
    return promptToOpenSettings(
      this.pageView,
      strings('localVideoViewerPage.storagePermissionTitle'),
      {
        confirmBtnTxt: strings('common.goSet'),
      },
    );
  }
}
