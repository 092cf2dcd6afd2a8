/*
 * Gives lock screens a title bar whose exit action asks for confirmation first. The title bar and
 * `showExitManageConfirmPop` differ in their texts but share one path: `askBeforeExit` awaits the
 * dialog, and a confirmed answer goes on to the store's `exitManage`, which notifies the lock and
 * then returns to the main page.
 */
import { strings } from '@orsel/i18n/strings';
import type { ReactNode } from 'react';
import { BaseComponent } from '../BaseComponent';
import { confirm } from '../dialogs/confirm';
import type { ScreenProps } from '../routes';
import type { ScreenCoreProps } from '../screen/ScreenCore';
import type { ManagedLockStore } from './ManagedLockStore';
import { ManageTitleBar } from './ManageTitleBar';

/** Base class of the screens in management mode. */
export abstract class ManagedLockComponent<
  Store extends ManagedLockStore = ManagedLockStore,
  Props extends ScreenCoreProps = ScreenProps,
> extends BaseComponent<Store, Props> {
  renderF8(): ReactNode {
    return <ManageTitleBar onExit={this.askToExit} />;
  }

  /**
   * An arrow function, so that `this` is still the screen when the title bar calls it as a plain
   * callback.
   */
  private readonly askToExit = () =>
    this.askBeforeExit(
      strings('common.exitLockManageModePopContent'),
      strings('common.exitManageModeExitButtonTitle'),
    );

  /** For screens that are part of entering management mode. */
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
