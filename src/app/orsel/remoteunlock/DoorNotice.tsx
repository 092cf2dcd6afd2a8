import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DoorEmblem } from './DoorEmblem';
import { RoundAction } from './RoundAction';

interface DoorNoticeProps extends ComponentProps<typeof DoorEmblem> {
  action: ComponentProps<typeof RoundAction>;
  children: ReactNode;
}

/** Fills a screen while there is no picture of the door: what goes on, and the one thing to do. */
export function DoorNotice({ action, children, ...emblem }: DoorNoticeProps) {
  return (
    <Page
      ground={COLOR.COLOR_BLACK}
      foot={
        <View style={styles.foot}>
          <RoundAction {...action} />
        </View>
      }
    >
      <DoorEmblem {...emblem} />
      {children}
    </Page>
  );
}

const styles = StyleSheet.create({ foot: { alignItems: 'center' } });
