import { ResultScreen } from '@components/ResultScreen';
import type { ScreenProps } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';

/** Confirms a request for an invoice. Unused, because the cloud doesn't accept these requests. */
export function InvoiceResultPage({ navigation }: ScreenProps<'invoiceResultPage'>) {
  return (
    <ResultScreen
      kind="success"
      title="提交成功"
      text={'电子发票会在三个工作日内开具\n请注意查收电子邮箱'}
      buttons={[{ title: inChinese.confirm, onPress: () => navigation.goBack() }]}
    />
  );
}
