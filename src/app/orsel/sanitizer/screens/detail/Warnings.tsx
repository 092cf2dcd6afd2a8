import { Banner } from '@orsel/framework/detail/Banner';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { getWarnings } from './getWarnings';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

export const Warnings = observer(function Warnings({ store }: { store: SanitizerDetailPageStore }) {
  const { isNetwork, liveStatus } = store;
  const warnings = liveStatus ? getWarnings(liveStatus) : [];
  return (
    <>
      {!isNetwork && <Banner icon="wifiOff" text={strings('errorMessage.networkError')} />}
      {warnings.map((text) => (
        <Banner key={text} icon="alert" text={text} />
      ))}
    </>
  );
});
