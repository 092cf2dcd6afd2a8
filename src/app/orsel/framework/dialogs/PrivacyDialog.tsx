import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { LicenseConsent } from './LicenseConsent';

interface PrivacyDialogProps {
  disagree: () => void;
  agree: () => void;
  /** Called when the user presses "agree" without having ticked the checkbox. */
  remind: () => void;
}

/** Asks for consent to the terms and the privacy policy when the app starts for the first time. */
export function PrivacyDialog({ disagree, agree, remind }: PrivacyDialogProps) {
  const [isAccepted, setAccepted] = useState(false);
  return (
    <PopupCard
      isInstant
      dim={0.5}
      style={styles.frame}
      label={strings('splashPage.userLicenseDialogTitle')}
    >
      <Text style={[textStyles.title, styles.title]}>
        {strings('splashPage.userLicenseDialogTitle')}
      </Text>
      <ScrollView style={styles.summary}>
        <Text style={textStyles.detail}>{strings('splashPage.licenseOutline')}</Text>
      </ScrollView>
      <View style={styles.consent}>
        <LicenseConsent
          checked={isAccepted}
          onChange={setAccepted}
          sentence={[
            strings('splashPage.licenseCompleteTip1'),
            strings('splashPage.licenseCompleteTip2'),
            strings('splashPage.licenseCompleteTip3'),
            strings('splashPage.licenseCompleteTip4'),
            strings('splashPage.licenseCompleteTip5'),
          ]}
        />
      </View>
      <PopupButtons
        buttons={[
          { title: strings('common.notAgreeTxt'), onPress: disagree },
          {
            title: strings('common.agreeTxt'),
            color: COLOR.COLOR_2550F7,
            onPress: isAccepted ? agree : remind,
          },
        ]}
      />
    </PopupCard>
  );
}

const styles = StyleSheet.create({
  frame: { width: '90%', height: '70%' },
  title: { textAlign: 'center', paddingHorizontal: 20, paddingTop: 20, paddingBottom: 12 },
  summary: { flex: 1, paddingHorizontal: 20 },
  consent: { paddingLeft: 8, paddingRight: 20, paddingVertical: 8 },
});
