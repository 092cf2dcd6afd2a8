import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { millisecondToTime as formatSeconds } from '@orsel/foundation/utils/DateTimeUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { inChinese } from '@orsel/i18n/inChinese';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { DoorNotice } from '../DoorNotice';
import { darkHeader } from '../darkHeader';
import { RemoteUnlockPageStore, type WaitingParams } from './RemoteUnlockPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    remoteUnlock: WaitingParams;
  }
}

/** Waits until the lock reports that a visitor has rung, then opens the visitor's screen. */
@setStatusBar({ barStyle: 'light-content', backgroundColor: COLOR.COLOR_BLACK })
@observer
export class RemoteUnlockCheckPage extends BaseComponent<
  RemoteUnlockPageStore,
  ScreenProps<'remoteUnlock'>
> {
  constructor(props: ScreenProps<'remoteUnlock'>) {
    super(props, new RemoteUnlockPageStore(props.params));
  }

  protected override header() {
    return darkHeader;
  }

  override render() {
    const { params, timeLeft, visitorPoll } = this.store;
    const isMissed = timeLeft === 0;
    const color = isMissed ? COLOR.COLOR_F15B5B : COLOR.COLOR_WHITE;
    return (
      <DoorNotice
        name={params.lockName}
        icon="bellRingOutline"
        action={{
          icon: 'close',
          title: isMissed ? '关闭' : inChinese.cancel,
          color: isMissed ? COLOR.COLOR_F15B5B : COLOR.COLOR_4A4A4A,
          onPress: () => this.goBack(),
        }}
      >
        <Text style={[styles.time, { color }]}>{formatSeconds(timeLeft)}</Text>
        <Text style={[textStyles.body, styles.text, { color }]}>
          {isMissed ? '未收到门锁呼叫' : '等待门锁远程呼叫中...'}
        </Text>
        {visitorPoll.errorMessage && (
          <Text style={[textStyles.body, styles.reason]}>{visitorPoll.errorMessage}</Text>
        )}
      </DoorNotice>
    );
  }
}

const styles = StyleSheet.create({
  time: { textAlign: 'center', fontSize: 40, fontVariant: ['tabular-nums'] },
  text: { textAlign: 'center' },
  reason: { textAlign: 'center', color: COLOR.COLOR_FFB700 },
});
