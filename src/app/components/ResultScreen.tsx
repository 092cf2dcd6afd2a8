/*
 * Shows how an operation ended: a round emblem, a title and an optional text, with the possible
 * next steps as buttons in the footer. `kind` picks the icon and colors of the emblem from a fixed
 * table. The title and text are also announced to screen readers, as one message.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from './Button';
import { Icon, type IconName } from './Icon';
import { Page } from './Page';
import { Text } from './Text';
import { textStyles } from './textStyles';
import { useAnnounceForAccessibility } from './useAnnounceForAccessibility';

interface ResultScreenProps {
  kind: 'success' | 'failure' | 'notice';
  /**
   * Replaces only the symbol. The colors still follow `kind`.
   */
  icon?: IconName;
  title: string;
  text?: string;
  /** The first button is the main action. */
  buttons: readonly ComponentProps<typeof Button>[];
  /**
   * Shown below the emblem and texts, inside the page.
   */
  children?: ReactNode;
  header?: ReactNode;
}

const emblems = {
  success: { icon: 'check', color: COLOR.COLOR_38A64F, background: '#E8F5EB' },
  failure: { icon: 'close', color: COLOR.COLOR_DA1111, background: '#FCE8E8' },
  notice: { icon: 'informationOutline', color: COLOR.COLOR_2550F7, background: COLOR.COLOR_E4F4FF },
} as const;

/** A full-screen result of an operation, with the next steps as buttons. */
export function ResultScreen(props: ResultScreenProps) {
  const { kind, icon, title, text, buttons, children, header } = props;
  const emblem = emblems[kind];
  // `filter` drops a missing text, so no stray separator is read: "Done" and "Lock added" give
  // "Done. Lock added", while a title alone stays "Done".
  useAnnounceForAccessibility([title, text].filter(Boolean).join('. '));
  // Buttons are keyed by title, so their titles must differ. Their props are spread after `kind`,
  // so a button that sets its own `kind` overrides the filled or quiet default.
  return (
    <Page
      header={header}
      backgroundColor={COLOR.COLOR_WHITE}
      footer={buttons.map((button, index) => (
        <Button key={button.title} kind={index === 0 ? 'filled' : 'quiet'} {...button} />
      ))}
    >
      <View style={styles.result}>
        <View style={[styles.emblem, { backgroundColor: emblem.background }]}>
          <Icon name={icon ?? emblem.icon} size={48} color={emblem.color} />
        </View>
        <Text role="heading" style={[textStyles.heading, styles.text]}>
          {title}
        </Text>
        {text !== undefined && <Text style={[textStyles.body, styles.text]}>{text}</Text>}
      </View>
      {children}
    </Page>
  );
}

const styles = StyleSheet.create({
  result: { alignItems: 'center', gap: 12, paddingTop: 40, paddingBottom: 16 },
  emblem: {
    width: 96,
    height: 96,
    borderRadius: 48,
    marginBottom: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { textAlign: 'center' },
});
