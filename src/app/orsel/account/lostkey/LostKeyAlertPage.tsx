/*
 * Shows a fixed notice with a single button to acknowledge it. The header gets no back button and
 * the back key is overridden, so that the user leaves through the store's lostKeyKnow, which
 * starts deleting the remaining keys and then goes back.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { identity } from '@orsel/foundation/constants/identity';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LostKeyAlertPageStore } from './LostKeyAlertPageStore';

const { APP_NAME } = identity.APP_DEVELOPER;

/**
 * Each text is also its own React key in render, so no two paragraphs may be equal.
 */
const paragraphs = [
  '加载身份密钥失败，您将无法对 TolvinB3、TolvinD9、TolvinF8 系列门锁进行管理。',
  `密钥丢失的可能原因：通过数据迁移工具从其它手机克隆“${APP_NAME}”APP 到当前手机，但克隆工具并不能同步迁移原手机中的身份密钥，导致当前手机加载身份密钥失败。`,
  '如需恢复完整功能，可以在本机重新绑定 TolvinB3、TolvinD9 及 TolvinF8 系列门锁，必须到门锁上对本机重新授权。',
];

/** Explains that the phone has lost the key that identifies it to locks. */
export class LostKeyAlertPage extends BaseComponent<LostKeyAlertPageStore> {
  constructor(props: ScreenProps) {
    super(props, new LostKeyAlertPageStore());
  }

  /** No back button, because the user has to confirm the message. */
  protected override header() {
    return { headerLeft: () => null };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    // The handler does nothing on purpose: pressing the back key must not skip lostKeyKnow, or the
    // remaining keys would stay on the phone.
    this.overrideBackKey(() => undefined);
  }

  override render() {
    return (
      <Page footer={<Button title="我知道了" onPress={this.store.lostKeyKnow} />}>
        {paragraphs.map((paragraph) => (
          <Text key={paragraph} style={textStyles.body}>
            {paragraph}
          </Text>
        ))}
      </Page>
    );
  }
}
