import type { Component } from 'react';
import type { Ways } from '../PendingTasks';

/**
 * What a screen asks of its store; `BasePageStore` answers it. Stores know the screens' classes, and so
 * the screens' classes can't know theirs.
 */
export interface PageStore {
  readonly isNetwork: boolean;
  readonly hasEnded: boolean;
  readonly isLeft: boolean;
  isInFront: boolean;
  readonly ways: Ways;
  setPageView(pageView: Component): void;
  componentWillMount(): void;
  componentDidMount(): void;
  componentWillUnmount(): void;
  onReturn(): void;
  addBackKeyListener(takes: () => boolean): void;
  untilUnmount(end: () => void): unknown;
}
