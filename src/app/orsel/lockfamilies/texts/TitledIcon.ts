import type { IconName } from '@components/Icon';

export interface TitledIcon {
  readonly title: string;
  readonly icon: IconName;
}
