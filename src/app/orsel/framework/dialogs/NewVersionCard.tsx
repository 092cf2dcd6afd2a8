import { Button } from '@components/Button';
import { CloseButton } from '@components/CloseButton';
import { PopupCard } from '@components/PopupCard';
import { RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import type { ComponentProps, ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

interface NewVersionCardProps {
  title: string;
  /** Lines such as the version and its size. */
  details: readonly string[];
  releaseNotesTitle: string;
  releaseNotes: string;
  button: ComponentProps<typeof Button>;
  /** Omitted for mandatory upgrades. */
  onClose?: () => void;
  children?: ReactNode;
}

/** A popup for a new version of the app or of a device's firmware. */
export function NewVersionCard(props: NewVersionCardProps) {
  const { title, details, releaseNotesTitle, releaseNotes, button, onClose, children } = props;
  const closeButton = onClose && (
    <CloseButton label={strings('common.cancelTxt')} onPress={onClose} />
  );
  return (
    <PopupCard label={title} dim={0.5} corner={closeButton} style={styles.frame}>
      <Text style={[textStyles.title, styles.title]}>{title}</Text>
      <View style={styles.details}>
        {details.map((detail) => (
          <Text key={detail} style={textStyles.detail}>
            {detail}
          </Text>
        ))}
      </View>
      <ScrollView style={styles.releaseNotesBox} contentContainerStyle={styles.releaseNotesContent}>
        <Text style={[textStyles.detail, styles.releaseNotesHeading]}>{releaseNotesTitle}</Text>
        <Text style={textStyles.detail}>{releaseNotes}</Text>
      </ScrollView>
      {children}
      <View style={styles.button}>
        <Button {...button} />
      </View>
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  frame: { width: '80%', maxHeight: '70%' },
  title: { textAlign: 'center', paddingTop: 24, paddingHorizontal: 20 },
  details: { paddingTop: 12, paddingHorizontal: 20, gap: 4 },
  releaseNotesBox: { flexGrow: 0, marginTop: 16, marginHorizontal: 20, borderRadius: RADIUS },
  releaseNotesContent: { padding: 12, backgroundColor: COLOR.background },
  releaseNotesHeading: { fontWeight: '600', color: COLOR.COLOR_333333 },
  button: { padding: 20 },
});
