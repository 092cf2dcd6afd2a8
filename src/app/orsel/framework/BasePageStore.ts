import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Log_W } from '@orsel/foundation/log/Log';
import type { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import { Config } from '@orsel/foundation/session/Config';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { runInAction } from 'mobx';
import type { BaseComponent } from './BaseComponent';
import { failuresByCode, failuresByRequest, toldByTheScreen } from './results/sharedFailures';
import { sharedResults, stepsUnderWay } from './results/sharedResults';
import type { PageStore } from './screen/PageStore';
import { StoreWithWebPages } from './store/StoreWithWebPages';

/** What a store does with the data of a result, by `DomainType` id. */
type Results = Readonly<Partial<Record<number, (data: never) => void>>>;
type Failures = Readonly<Partial<Record<number, (failure: BaseException) => void>>>;

/**
 * Base of every screen's store. A store gives its name and lists its reactions to results and
 * failures; what all screens do with them comes first. Nothing reaches a store whose screen has gone.
 *
 * Like those of `BaseComponent` its abilities are spread over one class for each family, every one of
 * which uses those before it:
 *
 *     StoreCore                   its life beside the screen: events, timers, network, app state
 *     StoreWithVersionTests       which of two versions is newer
 *     StoreWithAppUpgrade         newer versions of the app
 *     StoreWithManageCountdowns   the end of an idle management mode
 *     StoreWithBleUnlock          an unlock over Bluetooth
 *     StoreWithKeepAlivePopups    that a lock can't be reached at once
 *     StoreWithManagedDevice      messages of the managed lock or sanitizer
 *     StoreWithLockEntry          checks before a lock's remote functions
 *     StoreWithWebPages           the talk with a web page
 *
 * `View` is for stores that ask more of their screen than every screen can do.
 */
export abstract class BasePageStore<View extends BaseComponent = BaseComponent>
  extends StoreWithWebPages<View>
  implements PageStore
{
  protected readonly results: Results = {};
  protected readonly failures: Failures = {};

  onFinish(response: BaseResponse): void {
    if (this.hasEnded) {
      return;
    }
    runInAction(() => {
      this.superOnFinish(response);
      this.results[response.getRequestType()]?.(response.getData() as never);
    });
  }

  onError(failure: BaseException): void {
    if (this.hasEnded) {
      return;
    }
    runInAction(() => {
      this.superOnError(failure);
      this.failures[failure.requestType ?? 0]?.(failure);
    });
  }

  superOnFinish(response: BaseResponse): void {
    const type = response.getRequestType();
    if (!stepsUnderWay.has(type)) {
      this.pageView.hidenHUDLoading();
    }
    sharedResults[type]?.(this, response.getData() as never);
  }

  superOnError(failure: BaseException): void {
    const { requestType = 0, code, displayMessage } = failure;
    Log_W(`${this.name} failure, requestType -> `, requestType);
    this.pageView.hidenHUDLoading();

    const ofCode = failuresByCode[Number(code)];
    if (ofCode) {
      ofCode(this, failure);
    } else if (displayMessage && !toldByTheScreen.has(requestType)) {
      if (Config.getInstance().getIsTestAccount()) {
        // The stores' reviewers would take it for a fault of the app; its makers want to know.
        LocalManagerController.getInstance().testAccountUploadErrorLog();
        return;
      }
      this.pageView.showHUDMessage(displayMessage);
    }
    failuresByRequest[requestType]?.(this, failure);
  }
}
