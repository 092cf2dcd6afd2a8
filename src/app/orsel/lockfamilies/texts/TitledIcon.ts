import type { IconName } from '@components/Icon';

/** How an entry of a list of records shows what happened. */
export interface TitledIcon {
  readonly title: string;
  readonly icon: IconName;
}
