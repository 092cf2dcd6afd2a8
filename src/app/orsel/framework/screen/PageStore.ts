import type { Component } from 'react';
import type { PendingTasks } from '../PendingTasks';

/**
 * What a screen asks of its store; `BasePageStore` answers it. Stores know the screens' classes, and so
 * the screens' classes can't know theirs.
 */
export interface PageStore {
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
  addBackKeyListener(takes: () => boolean): void;
  untilUnmount(end: () => void): unknown;
}
