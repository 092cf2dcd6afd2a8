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

interface Download {
  readonly record: ViewerRecord;
  readonly nextAction: NextAction;
}

/** State of the video that the user has started. */
type Clip = { readonly record: ViewerRecord } & (
  | { readonly videoStatus: 'downloading' | 'failed' }
  | { readonly videoStatus: 'playing'; readonly videoLocalPath: string }
);

const emptyParams = { videoDatas: [], currentIndex: 0, configInfo: undefined };

export class LocalVideoViewerPageStore extends BasePageStore {
  readonly name = 'LocalVideoViewerPageStore';

  readonly videoDatas: readonly ViewerRecord[];
  /** Rotation of the lock's camera, from the lock's configuration (`configInfo`). */
  readonly rotation: QuarterTurn;
  @observable accessor currentIndex: number;
  @observableRef accessor clip: Clip | undefined;
  private pendingDownload: Download | undefined;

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

  /** Also cancels a download for playing, but not for saving or sharing. */
  @actionBound stopPlaying(): void {
    this.clip = undefined;
    if (this.pendingDownload?.nextAction === 'play') {
      this.pendingDownload = undefined;
    }
  }

  /** Downloads the video, then plays it. */
  @actionBound startPlayVideo(record: ViewerRecord): void {
    if (!this.pendingDownload && record.videoUrl) {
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

  async shareOrSaveFile(nextAction: 'save' | 'share'): Promise<void> {
    const record = this.current;
    if (this.pendingDownload || !record) {
      return;
    }
    if (record.videoUrl) {
      await this.fetchVideo({ record, nextAction }, record.videoUrl);
    } else if (record.imageUrl) {
      await (nextAction === 'save' ? savePicture : sharePicture)(record, this.rotation);
    }
  }

  private async fetchVideo(download: Download, videoUrl: string) {
    this.pendingDownload = download;
    const video = appWide().fetchVideo(videoUrl);
    // Waits before calling `request`, which would also show the error of a cancelled download.
    await video;
    if (this.pendingDownload === download) {
      await this.request(video, {
        onSuccess: (path) => this.onDownloaded(download, path),
        onFailure: () => {
          this.pendingDownload = undefined;
          this.clip = { record: download.record, videoStatus: 'failed' };
        },
        // If the record's slide is still visible, it shows the error itself.
        shouldSkipToast: download.record === this.current,
      });
    }
  }

  private onDownloaded({ record, nextAction }: Download, path: string) {
    const showMessage = (key: StringKey) => () => this.pageView.showHUDMessage(strings(key));
    this.pendingDownload = undefined;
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
