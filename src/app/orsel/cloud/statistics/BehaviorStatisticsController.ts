import { DomainType } from '@orsel/foundation/constants/DomainType';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { reportKeyUsage } from './reportKeyUsage';
import { type KeyUse, UserActionModel } from './UserActionModel';

/** Records how the user uses their lock keys, and reports it to the platform. */
export class BehaviorStatisticsController extends BaseController {
  private pendingReport?: Promise<void>;

  /** Stores an action, and sends a report if one is due. */
  async event(actionType: string, details: KeyUse = {}): Promise<void> {
    await this.run(DomainType.CARD_USER_BEHAVIOR_STATISTICS, () =>
      DBUtils.getUserActionHelper().save(new UserActionModel(actionType, details)),
    );
    this.reportCollectKeyUsageInformation().catch((error) =>
      Log_W('The statistics could not be sent and will be retried', error),
    );
  }

  /** Sends a report if one is due. */
  collectKeyUsageInformation(): Operation<void> {
    return this.run(DomainType.CARD_COLLECT_KEY_USE_INFO, () =>
      this.reportCollectKeyUsageInformation(),
    );
  }

  /** Concurrent calls share one report. A second one would contain the same actions. */
  reportCollectKeyUsageInformation(): Promise<void> {
    this.pendingReport ??= reportKeyUsage().finally(() => {
      this.pendingReport = undefined;
    });
    return this.pendingReport;
  }
}

export const statistics = () => BehaviorStatisticsController.getInstance();
