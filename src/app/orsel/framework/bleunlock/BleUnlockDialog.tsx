/*
 * Shows the progress of an unlock as a popup that is redrawn whenever the observed `unlock`
 * changes. The status selects the icon, colour and title from a table, and `adviceFor` adds the
 * instructions or the reason for a refusal. The component keeps no state of its own: closing and
 * retrying go back to the owner through the callbacks. While the door can be opened, the visible
 * text counts down, but the text passed to the card as `details` stays the same.
 */
import { CloseButton } from '@components/CloseButton';
import type { IconName } from '@components/Icon';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { BleUnlockStatus, HANDLE_TIME_S } from './BleUnlockStatus';
import { CountdownBar } from './CountdownBar';
import { UnlockEmblem } from './UnlockEmblem';
import { unlockRefusalReason } from './unlockRefusalReason';

const { UNLOCKING, UNLOCKED, FAILED, TIMED_OUT } = BleUnlockStatus;

interface Appearance {
  readonly icon: IconName;
  readonly color: string;
  readonly title: StringKey;
}

/**
 * `NONE` has no entry, which is why the record is partial. A status without an entry makes the
 * dialog render nothing, so a new status needs one here to become visible.
 */
const appearances: Readonly<Partial<Record<BleUnlockStatus, Appearance>>> = {
  [UNLOCKING]: {
    icon: 'lockOutline',
    color: COLOR.COLOR_2550F7,
    title: 'common.bleUnlockPopContentTitle1',
  },
  [UNLOCKED]: {
    icon: 'lockOpenVariantOutline',
    color: COLOR.COLOR_38A64F,
    title: 'common.bleUnlockPopSuccessTitle',
  },
  [FAILED]: {
    icon: 'lockAlertOutline',
    color: COLOR.COLOR_F15B5B,
    title: 'common.bleUnlockPopFailTitle',
  },
  [TIMED_OUT]: {
    icon: 'clockAlertOutline',
    color: COLOR.COLOR_F15B5B,
    title: 'common.bleUnlockPopTimeoutTitle',
  },
};

/**
 * Names just the fields that the dialog reads, so a plain object will do in place of a whole
 * `BleUnlock`.
 */
interface BleUnlockDialogProps {
  unlock: {
    readonly status: BleUnlockStatus;
    readonly secondsLeft: number;
    readonly refusalCode: number;
  };
  onClose: () => void;
  onRetry: () => void;
}

export const BleUnlockDialog = observer(function BleUnlockDialog(props: BleUnlockDialogProps) {
  const { unlock, onClose, onRetry } = props;
  // These reads have to happen during rendering: `observer` tracks them and renders again when an
  // observable one changes. `refusalCode` is a plain field in `BleUnlock`, which works because it
  // is set before the status changes to `FAILED`.
  const { status, secondsLeft, refusalCode } = unlock;
  const appearance = appearances[status];
  if (!appearance) {
    return null;
  }
  const closeLabel = strings(status === UNLOCKING ? 'common.cancelTxt' : 'common.closeTxt');
  const advice = adviceFor(status, refusalCode);
  // Only the two unsuccessful ends offer another attempt. The same flag lowers the minimum height
  // of the content to make room for the button.
  const canRetry = status === FAILED || status === TIMED_OUT;
  const retry = {
    title: strings('common.bleUnlockPopRetryTitle'),
    color: COLOR.COLOR_2550F7,
    onPress: onRetry,
  };
  // The key gives each status a new emblem, so its animation state starts afresh instead of
  // carrying over from the previous step. In the state `UNLOCKED`, the body is put together from
  // three parts so that the number can have its own style; `advice` would show a fixed number
  // there.
  return (
    <PopupCard
      label={strings(appearance.title)}
      details={advice}
      corner={<CloseButton label={closeLabel} onPress={onClose} />}
      style={styles.frame}
    >
      <View style={[styles.content, canRetry && styles.aboveButton]}>
        <UnlockEmblem key={status} {...appearance} hasWaves={status === UNLOCKING} />
        <Text role="status" style={[textStyles.title, styles.centered]}>
          {strings(appearance.title)}
        </Text>
        {status === UNLOCKED ? (
          <Text style={[textStyles.body, styles.centered]}>
            {strings('common.bleUnlockPopAlertTitle1')}
            <Text style={styles.seconds}>{secondsLeft}</Text>
            {strings('common.bleUnlockPopAlertTitle2')}
          </Text>
        ) : (
          advice && <Text style={[textStyles.body, styles.centered]}>{advice}</Text>
        )}
      </View>
      {status === UNLOCKED && <CountdownBar seconds={secondsLeft} color={appearance.color} />}
      {canRetry && <PopupButtons buttons={[retry]} />}
    </PopupCard>
  );
});

/** The text doesn't count down, because the screen reader would announce each change. */
function adviceFor(status: BleUnlockStatus, refusalCode: number): string | undefined {
  switch (status) {
    case UNLOCKING:
      return strings('common.bleUnlockPopContentTitle2');
    case UNLOCKED:
      return [
        strings('common.bleUnlockPopAlertTitle1'),
        HANDLE_TIME_S,
        strings('common.bleUnlockPopAlertTitle2'),
      ].join('');
    // For a code without a known reason this is undefined, and the dialog then shows the title
    // alone.
    case FAILED:
      return unlockRefusalReason(refusalCode);
    default:
      return undefined;
  }
}

/**
 * With a retry button, the content is at least 252 - 47 = 205 high, and the button fills up the
 * rest.
 */
const HEIGHT = 252;
const BUTTON_HEIGHT = 47;

const styles = StyleSheet.create({
  frame: { width: '88%', maxWidth: 300 },
  content: {
    minHeight: HEIGHT,
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: 24,
    gap: 8,
  },
  // Keeps the height of the dialog, so that the emblem doesn't move.
  aboveButton: { minHeight: HEIGHT - BUTTON_HEIGHT },
  centered: { textAlign: 'center' },
  seconds: { fontWeight: '700', color: COLOR.COLOR_D0021B, fontVariant: ['tabular-nums'] },
});
