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

/** A video that is on its way to the phone, and what it is wanted for. */
interface Task {
  readonly record: ViewerRecord;
  readonly nextAction: NextAction;
}

/** The only record whose slide shows something else than its picture. */
type Clip = { readonly record: ViewerRecord } & (
  | { readonly videoStatus: 'downloading' | 'failed' }
  | { readonly videoStatus: 'playing'; readonly videoLocalPath: string }
);

const nothing = { videoDatas: [], currentIndex: 0, configInfo: undefined };

export class LocalVideoViewerPageStore extends BasePageStore {
  readonly name = 'LocalVideoViewerPageStore';

  readonly videoDatas: readonly ViewerRecord[];
  /** By how much the lock's pictures are to be turned. */
  readonly rotation: QuarterTurn;
  @observable accessor currentIndex: number;
  @observableRef accessor clip: Clip | undefined;
  private task: Task | undefined;

  constructor(params: ParamsOf<'videoViewer'>) {
    super();
    const { videoDatas, currentIndex, configInfo } = 'videoDatas' in params ? params : nothing;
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

  /** The slides are being pulled: nobody waits any longer for what was to be played. */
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
      this.askForPermission();
    }
  }

  /** The record's video or, when it has none, its picture. */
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
    await video;
    // Nobody hears of a task that has been given up.
    if (this.task === task) {
      await this.request(video, {
        onSuccess: (path) => this.onDownloaded(task, path),
        onFailure: () => {
          this.task = undefined;
          this.clip = { record: task.record, videoStatus: 'failed' };
        },
        // On its slide, unless that has been turned away.
        shouldSkipToast: task.record === this.current,
      });
    }
  }

  private onDownloaded({ record, nextAction }: Task, path: string) {
    const tell = (key: StringKey) => () => this.pageView.showHUDMessage(strings(key));
    this.task = undefined;
    if (nextAction === 'play') {
      this.clip = { record, videoStatus: 'playing', videoLocalPath: path };
    } else if (nextAction === 'save') {
      this.request(appWide().saveToPhoto(path, 'video'), {
        onSuccess: tell('localVideoViewerPage.saveSuccessTitle'),
        onFailure: tell('localVideoViewerPage.saveFailedTitle'),
      });
    } else {
      const failed = tell('localVideoViewerPage.shareFailedTitle');
      this.request(appWide().shareFile(path), { onFailure: failed });
    }
  }

  private askForPermission() {
    return promptToOpenSettings(
      this.pageView,
      strings('localVideoViewerPage.storagePermissionTitle'),
      {
        confirmBtnTxt: strings('common.goSet'),
      },
    );
  }
}
