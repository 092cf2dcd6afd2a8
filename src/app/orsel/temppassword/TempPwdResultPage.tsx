import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { createdMessage } from './passwordText';
import { TempPwdResultPageStore } from './TempPwdResultPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** `tempPwdModel` contains the complete password, unlike the rows of the history. */
    tempPwdResult: { lockName: string; tempPwdModel: TempPwdRow };
  }
}

/** Shows a new temporary password, and lets the user share it. */
@observer
export class TempPwdResultPage extends BaseComponent<
  TempPwdResultPageStore,
  ScreenProps<'tempPwdResult'>
> {
  constructor(props: ScreenProps<'tempPwdResult'>) {
    super(props, new TempPwdResultPageStore(props.params));
  }

  override render() {
    const { password, start, period, isOneTime, wasCreatedBefore, copy, sendSms, share } =
      this.store;
    return (
      <Page
        footer={
          <>
            <Button title="复制" onPress={copy} />
            <View style={styles.row}>
              <View style={styles.column}>
                <Button kind="quiet" title="短信发送" onPress={sendSms} />
              </View>
              <View style={styles.column}>
                <Button kind="quiet" title="分享" onPress={share} />
              </View>
            </View>
          </>
        }
      >
        <View style={styles.card}>
          <Text style={[textStyles.detail, styles.text]}>
            {createdMessage(this.props.params.lockName)}
          </Text>
          <Text style={styles.password}>{password.trimEnd()}</Text>
        </View>
        <CellGroup
          note={
            wasCreatedBefore
              ? '此一次性密码已创建过，总共只能使用一次。如需新密码，请更改生效时间或有效期限后重新创建'
              : undefined
          }
        >
          <NormalTextCell title="生 效 时 间 ： " content={start} />
          <NormalTextCell title="有 效 期 限 ： " content={period} />
          <NormalTextCell title="一次性密码： " content={isOneTime ? '是' : '否'} />
        </CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 16,
    paddingVertical: 32,
    borderRadius: CARD_RADIUS,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  text: { textAlign: 'center' },
  password: {
    fontSize: 30,
    lineHeight: 40,
    fontWeight: '700',
    textAlign: 'center',
    color: COLOR.COLOR_141418,
  },
  row: { flexDirection: 'row', gap: 12 },
  column: { flex: 1 },
});
