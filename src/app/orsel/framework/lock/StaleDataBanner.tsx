import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { Banner } from '../detail/Banner';
import { hasContent, type Loadable } from '../Loadable';

/** Explains why a screen shows old data. */
export const StaleDataBanner = observer(function StaleDataBanner({
  data,
}: {
  data: Loadable<unknown>;
}) {
  const { state, value, errorMessage } = data;
  return state === 'failed' && hasContent(value) ? (
    <Banner text={errorMessage ?? strings('errorMessage.optError')} />
  ) : null;
});
