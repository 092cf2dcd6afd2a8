import { strings } from '@orsel/i18n/strings';
import type { ReactNode } from 'react';
import { BaseComponent } from '../BaseComponent';
import { confirm } from '../dialogs/confirm';
import type { ScreenProps } from '../routes';
import type { ScreenCoreProps } from '../screen/ScreenCore';
import type { ManagedLockStore } from './ManagedLockStore';
import { ManageTitleBar } from './ManageTitleBar';

/**
 * Base of the screens on which a lock is managed. They leave it by `managemode/askToExit.ts`; the title bar is that
 * of an older screen.
 */
export abstract class ManagedLockComponent<
  Store extends ManagedLockStore = ManagedLockStore,
  Props extends ScreenCoreProps = ScreenProps,
> extends BaseComponent<Store, Props> {
  /** The title bar. */
  renderF8(): ReactNode {
    return <ManageTitleBar onExit={this.askToExit} />;
  }

  private readonly askToExit = () =>
    this.askBeforeExit(
      strings('common.exitLockManageModePopContent'),
      strings('common.exitManageModeExitButtonTitle'),
    );

  /** For screens on the way into the management mode. */
  showExitManageConfirmPop(): Promise<void> {
    return this.askBeforeExit(
      strings('common.lockEnterManageModePopContent'),
      strings('common.confirmTxt'),
    );
  }

  private async askBeforeExit(content: string, confirmBtnTxt: string): Promise<void> {
    if (await confirm(this, { content, confirmBtnTxt })) {
      this.store.exitManage();
    }
  }
}
