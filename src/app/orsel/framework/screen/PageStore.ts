import type { Component } from 'react';
import type { PendingTasks } from '../PendingTasks';

/** The part of `BasePageStore` that the screen classes use. Avoids a circular import. */
export interface PageStore {
  /** True while the phone is online. */
  readonly isNetwork: boolean;
  readonly isUnmounted: boolean;
  readonly hasUserLeft: boolean;
  isFocused: boolean;
  readonly pendingTasks: PendingTasks;
  setPageView(pageView: Component): void;
  componentWillMount(): void;
  componentDidMount(): void;
  componentWillUnmount(): void;
  onReturn(): void;
  addBackKeyListener(handler: () => boolean): void;
  addCleanup(stop: () => void): unknown;
}
