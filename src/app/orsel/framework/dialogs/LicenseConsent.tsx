import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { getCurrentLocal } from '@orsel/i18n/strings';
import { SystemModule } from '@platform/native/SystemModule';
import { StyleSheet, View } from 'react-native';

interface LicenseConsentProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** The parts of the sentence before, between and after the links to the two documents. */
  sentence: readonly [start: string, manual: string, and: string, policy: string, end?: string];
}

const { USER_MANUAL, USER_PRIVACY } = CONSTANT.APP_DEVELOPER.APP_LICENSE_URL;

/** A checkbox to accept the terms of service and the privacy policy. The links open in the browser. */
export function LicenseConsent({ checked, onChange, sentence }: LicenseConsentProps) {
  const [start, manual, and, policy, end] = sentence;
  const flip = () => onChange(!checked);
  return (
    <View style={styles.consent}>
      <Touchable role="checkbox" checked={checked} label={sentence.join('')} onPress={flip}>
        <Icon
          name={checked ? 'checkboxMarked' : 'checkboxBlankOutline'}
          color={checked ? COLOR.COLOR_2550F7 : COLOR.COLOR_747474}
        />
      </Touchable>
      <Text style={[textStyles.detail, styles.sentence]} onPress={flip}>
        {start}
        <License name={manual} pages={USER_MANUAL} />
        {and}
        <License name={policy} pages={USER_PRIVACY} />
        {end}
      </Text>
    </View>
  );
}

interface LicenseProps {
  name: string;
  pages: Readonly<Record<ReturnType<typeof getCurrentLocal>, string>>;
}

function License({ name, pages }: LicenseProps) {
  return (
    <Text
      role="link"
      style={styles.link}
      onPress={() => SystemModule.openBrowser(pages[getCurrentLocal()])}
    >
      {name}
    </Text>
  );
}

const styles = StyleSheet.create({
  consent: { flexDirection: 'row', alignItems: 'center' },
  sentence: { flex: 1 },
  link: { color: COLOR.COLOR_2550F7, textDecorationLine: 'underline' },
});
