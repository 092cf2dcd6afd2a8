import type { IconName } from '@components/Icon';

/** Title and icon of an entry in a list of records. */
export interface TitledIcon {
  readonly title: string;
  readonly icon: IconName;
}
