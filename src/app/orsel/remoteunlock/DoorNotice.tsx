import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ComponentProps, ReactNode } from 'react';
import { DoorEmblem } from './DoorEmblem';
import { RoundAction, RoundActions } from './RoundAction';

interface DoorNoticeProps extends ComponentProps<typeof DoorEmblem> {
  action: ComponentProps<typeof RoundAction>;
  children: ReactNode;
}

/** Full-screen status message with one button, shown while there is no picture of the door. */
export function DoorNotice({ action, children, ...emblem }: DoorNoticeProps) {
  return (
    <Page
      backgroundColor={COLOR.COLOR_BLACK}
      footer={
        <RoundActions>
          <RoundAction {...action} />
        </RoundActions>
      }
    >
      <DoorEmblem {...emblem} />
      {children}
    </Page>
  );
}
