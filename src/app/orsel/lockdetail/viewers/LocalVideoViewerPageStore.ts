import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { requestPhotoPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ParamsOf, ViewerRecord } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { action, observable, observableRef, runInAction } from 'mobx';
import { fileNameOf } from './fileNameOf';
import { savePicture, sharePicture } from './keepPicture';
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

const phone = () => LocalManagerController.getInstance();

export class LocalVideoViewerPageStore extends BasePageStore {
  readonly name = 'LocalVideoViewerPageStore';

  readonly videoDatas: readonly ViewerRecord[];
  /** By how much the lock's pictures are to be turned. */
  readonly turn: QuarterTurn;
  @observable accessor currentIndex: number;
  @observableRef accessor clip: Clip | undefined;
  private task: Task | undefined;

  protected override results = {
    [DomainType.LOCAL_MANAGER_SAVE_TO_PHOTOS]: () =>
      this.pageView.showHUDMessage(strings('localVideoViewerPage.saveSuccessTitle')),
  };
  protected override failures = {
    [DomainType.LOCAL_MANAGER_SAVE_TO_PHOTOS]: () =>
      this.pageView.showHUDMessage(strings('localVideoViewerPage.saveFailedTitle')),
    [DomainType.LOCAL_MANAGER_SHARE_FILE]: () =>
      this.pageView.showHUDMessage(strings('localVideoViewerPage.shareFailedTitle')),
  };

  constructor(params: ParamsOf<'videoViewer'>) {
    super();
    const { videoDatas, currentIndex, configInfo } = 'videoDatas' in params ? params : nothing;
    this.videoDatas = videoDatas;
    this.currentIndex = currentIndex;
    this.turn = quarterTurn(configInfo);
  }

  get current(): ViewerRecord | undefined {
    return this.videoDatas[this.currentIndex];
  }

  @action turnTo(index: number): void {
    this.currentIndex = index;
  }

  /** The slides are being pulled: nobody waits any longer for what was to be played. */
  @action stopPlaying(): void {
    this.clip = undefined;
    if (this.task?.nextAction === 'play') {
      this.task = undefined;
    }
  }

  @action startPlayVideo(record: ViewerRecord): void {
    if (!this.task && record.videoUrl) {
      this.clip = { record, videoStatus: 'downloading' };
      this.fetchVideo({ record, nextAction: 'play' }, record.videoUrl);
    }
  }

  async save(): Promise<void> {
    if (await requestPhotoPermission()) {
      this.shareOrSaveFile('save');
    } else if (!this.hasEnded) {
      this.askForPermission();
    }
  }

  /** The record's video or, when it has none, its picture. */
  shareOrSaveFile(nextAction: 'save' | 'share'): void {
    const record = this.current;
    if (this.task || !record) {
      return;
    }
    if (record.videoUrl) {
      this.fetchVideo({ record, nextAction }, record.videoUrl);
    } else if (record.imageUrl) {
      (nextAction === 'save' ? savePicture : sharePicture)(record, this.turn);
    }
  }

  private fetchVideo(task: Task, videoUrl: string) {
    this.task = task;
    const playable = this.answerTo(task, (path: string) => this.use(task, path));
    // Locks record in a format that phones don't play.
    const downloaded = this.answerTo(task, ({ filepath }: { filepath: string }) => {
      phone().convertFLVToMP4(playable, filepath);
    });
    const name = fileNameOf(task.record.time, videoUrl);
    phone().downloadFile(downloaded, videoUrl, AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH, name);
  }

  private use({ record, nextAction }: Task, path: string) {
    this.task = undefined;
    if (nextAction === 'play') {
      this.clip = { record, videoStatus: 'playing', videoLocalPath: path };
    } else if (nextAction === 'save') {
      phone().saveToPhoto(this, path, 'video');
    } else {
      phone().shareFile(this, path);
    }
  }

  /** Hears nothing once the task has been given up. */
  private answerTo<Data>(task: Task, take: (data: Data) => void): ResultStore {
    const answer = (work: () => void) => {
      if (this.task === task && !this.hasEnded) {
        runInAction(work);
      }
    };
    return {
      onFinish: (response) => answer(() => take(response.getData() as Data)),
      onError: (failure) =>
        answer(() => {
          this.superOnError(failure);
          this.task = undefined;
          this.clip = { record: task.record, videoStatus: 'failed' };
        }),
    };
  }

  private askForPermission() {
    const { pageView } = this;
    pageView.showWarnPopup({
      content: strings('localVideoViewerPage.storagePermissionTitle'),
      cancelable: false,
      canBtnTxt: strings('common.cancelTxt'),
      canBtnOnPress: () => pageView.goBack(),
      confirmBtnTxt: strings('common.goSet'),
      confirmBtnOnPress: () => {
        pageView.goBack();
        phone().openAppSettingView(null);
      },
    });
  }
}
