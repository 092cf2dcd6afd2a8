import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { Banner } from '../detail/Banner';
import { hasContent, type Loaded } from '../Loadable';

/** For the head of a screen that goes on showing what it knew: says why there is nothing newer. */
export const OldNews = observer(function OldNews({ of }: { of: Loaded<unknown> }) {
  const { state, value, reason } = of;
  return state === 'failed' && hasContent(value) ? (
    <Banner text={reason ?? strings('errorMessage.optError')} />
  ) : null;
});
