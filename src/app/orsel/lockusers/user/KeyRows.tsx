import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import type { LockUserKey } from '@orsel/cloud/api/responses/locks';
import { records } from '@orsel/foundation/constants/records';
import { type SuspensionState, suspensionState } from '@orsel/framework/lock/suspensionState';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { cardLabel, type KeyTypeLabel, keyName, phoneLabel } from '../key/keyLabels';
import type { UserDetailPageStore } from './UserDetailPageStore';

const { BAYONET_KEY, IC_KEY, HUAWEI_KEY, V_CARD_KEY } = records.UNLOCK_KEY_TYPE;

const remarks: Readonly<Record<SuspensionState, StringKey | undefined>> = {
  active: undefined,
  paused: 'lockUserDetailPage.disabledTitle',
  resuming: 'lockUserDetailPage.enableWaitingTitle',
  pausing: 'lockUserDetailPage.disableWaitingTitle',
};

/** A user's phones and cards. */
export const KeyRows = observer(function KeyRows({ store }: { store: UserDetailPageStore }) {
  const { certId, card: lock, openKey, liveData } = store;
  const detail = liveData.value?.detail;
  const [mobiles, nfcs] = [detail?.mobiles ?? [], detail?.nfcs ?? []];
  const isThisPhone = ({ sn }: LockUserKey) =>
    certId !== '' && sn.toUpperCase() === certId.toUpperCase();
  return (
    <>
      <CellGroup>
        {mobiles.map((key) =>
          isThisPhone(key) ? (
            <NormalTextCell
              key={key.sn}
              {...cellProps(key)}
              leftIcon={() => <Icon name="cellphoneWireless" />}
              content={strings('lockUserDetailPage.currentPhoneTitle')}
            />
          ) : (
            <KeyRow key={key.sn} lockKey={key} label={phoneLabel()} onOpen={openKey} />
          ),
        )}
      </CellGroup>
      {[BAYONET_KEY, IC_KEY, HUAWEI_KEY, V_CARD_KEY].map((keyType) => (
        <CellGroup key={keyType}>
          {nfcs.map((key) => {
            const label = cardLabel(key, lock);
            return (
              label &&
              key.type === keyType && (
                <KeyRow key={key.sn} lockKey={key} label={label} onOpen={openKey} />
              )
            );
          })}
        </CellGroup>
      ))}
    </>
  );
});

interface KeyRowProps {
  lockKey: LockUserKey;
  label: KeyTypeLabel;
  onOpen: (key: LockUserKey, label: KeyTypeLabel) => void;
}

const KeyRow = ({ lockKey: key, label, onOpen }: KeyRowProps) => (
  <NormalTextCell
    {...cellProps(key)}
    leftIcon={() => <Icon name={label.icon} />}
    showEntryIcon
    onClick={() => onOpen(key, label)}
  />
);

function cellProps(key: LockUserKey) {
  const remark = remarks[suspensionState(key)];
  return { title: keyName(key), remark: remark && strings(remark), subTitle: key.sn };
}
