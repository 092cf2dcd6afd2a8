import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { getfilesize } from '@orsel/foundation/utils/StringUtils';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { isStoreUpgrade, releaseNotesOf } from './appUpgrade';
import { NewVersionCard } from './NewVersionCard';

interface UpgradeDialogProps {
  upgrade: AppUpgrade;
  onClose?: () => void;
  onUpgrade: () => void;
}

export function UpgradeDialog({ upgrade, onClose, onUpgrade }: UpgradeDialogProps) {
  const details = [
    strings('common.appUpgradePopCurrentVersionTitle', { version: device.appVersion }),
    strings('common.appUpgradePopNewVersionTitle', { version: upgrade.version }),
    strings('common.appUpgradePopTime', { time: timestampToDate(upgrade.ctime) }),
  ];
  if (!isStoreUpgrade()) {
    const size = getfilesize(upgrade.size);
    details.push(strings('common.appUpgradePopPackageSizeTitle', { size }));
  }
  return (
    <NewVersionCard
      title={strings('common.appUpgradePopTitle')}
      details={details}
      releaseNotesTitle={strings('common.appUpgradePopTip')}
      releaseNotes={releaseNotesOf(upgrade)}
      button={{ title: strings('common.appUpgradePopConfirmButtonTitle'), onPress: onUpgrade }}
      onClose={onClose}
    />
  );
}
