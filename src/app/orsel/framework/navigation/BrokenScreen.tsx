import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { strings } from '@orsel/i18n/strings';
import { StateView } from '../widgets/StateView';

interface BrokenScreenProps {
  onRetry: () => void;
  onBack?: () => void;
}

/** Shown when a screen fails to render. Has its own back button, because the header may be missing too. */
export function BrokenScreen({ onRetry, onBack }: BrokenScreenProps) {
  return (
    <Page
      footer={onBack && <Button kind="quiet" title={strings('common.backTxt')} onPress={onBack} />}
    >
      <StateView
        state="failed"
        icon="alertCircleOutline"
        text={strings('common.dataErrorTitle')}
        onRetry={onRetry}
      />
    </Page>
  );
}
