import type { Component } from 'react';

/**
 * What a screen asks of its store; `BasePageStore` answers it. Stores know the screens' classes, and so
 * the screens' classes can't know theirs.
 */
export interface PageStore {
  readonly isNetwork: boolean;
  readonly hasEnded: boolean;
  readonly isLeft: boolean;
  isInFront: boolean;
  setPageView(pageView: Component): void;
  componentWillMount(): void;
  componentDidMount(): void;
  componentWillUnmount(): void;
  reLoad(): void;
  untilUnmount(end: () => void): unknown;
}
