import { CellGroup } from '@components/CellGroup';
import { Icon, type IconName } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import type { LockUserDetail } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { type StringKey, strings } from '@orsel/i18n/strings';

interface BiometricRowsProps {
  card: CardDeviceInfoModel;
  detail: LockUserDetail;
}

/** Number of faces, fingers and palms that a user has registered. */
export function BiometricRows({ card, detail }: BiometricRowsProps) {
  const { supportFaceUnlock, supportFingerVeinKey, supportFingerKey, supportPalmUnlock } = card;
  const fingerTitle = supportFingerVeinKey ? 'fingerVeinTitle' : 'fingerprintTitle';
  return (
    <CellGroup>
      {supportFaceUnlock && (
        <CountRow
          icon="faceRecognition"
          title="lockUserDetailPage.faceTitle"
          count={detail.faceId}
          text="lockUserDetailPage.phoneNumberSetTitle"
        />
      )}
      {(supportFingerVeinKey || supportFingerKey) && (
        <CountRow
          icon="fingerprint"
          title={`lockUserDetailPage.${fingerTitle}`}
          count={detail.fingerCount}
          text="lockUserDetailPage.phoneNumberSetTitle1"
        />
      )}
      {supportPalmUnlock && (
        <CountRow
          icon="handBackRightOutline"
          title="lockUserDetailPage.palmprintTitle"
          count={detail.palmCount}
          text="lockUserDetailPage.phoneNumberSetTitle2"
        />
      )}
    </CellGroup>
  );
}

interface CountRowProps {
  icon: IconName;
  title: StringKey;
  count: number | undefined;
  /** For a `count` above 0, e.g. "Recorded 2 faces". */
  text: StringKey;
}

function CountRow({ icon, title: titleKey, count = 0, text }: CountRowProps) {
  const title = strings(titleKey);
  return (
    <NormalTextCell
      title={title}
      leftIcon={() => <Icon name={icon} />}
      content={
        count > 0
          ? strings(text, { count, title })
          : strings('lockUserDetailPage.phoneNumberNotSetTitle')
      }
    />
  );
}
