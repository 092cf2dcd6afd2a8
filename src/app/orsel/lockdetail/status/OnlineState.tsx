import type { Container } from '@orsel/devices/profiles/UIProfile';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { type LockState, Online } from '../LockState';
import { StatusPicture } from './StatusPicture';
import { StatusSlot } from './StatusSlot';

interface OnlineStateProps {
  store: { readonly deviceStatus: LockState };
  icons: Container['OnlineIcon'];
}

export const OnlineState = observer(function OnlineState({ store, icons }: OnlineStateProps) {
  const [text, url] = appearanceOf(store.deviceStatus.online, icons);
  return <StatusSlot picture={<StatusPicture url={url} />} text={text} />;
});

function appearanceOf(online: number | undefined, icons: Container['OnlineIcon']) {
  switch (online) {
    case Online.OFFLINE:
      return [strings('lockDetailPage.lockOnlineStatusOfflineTitle'), icons?.offline] as const;
    case Online.ONLINE:
      return [strings('lockDetailPage.lockOnlineStatusOnlineTitle'), icons?.online] as const;
    case Online.ASLEEP:
      return [strings('lockDetailPage.lockOnlineStatusSleepTitle'), icons?.sleep] as const;
    default:
      return [strings('lockDetailPage.lockOnlineStatusUnknownTitle')] as const;
  }
}
