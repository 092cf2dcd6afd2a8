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
  sentence: readonly [start: string, terms: string, and: string, policy: string, end?: string];
}

const { USER_MANUAL, USER_PRIVACY } = CONSTANT.APP_DEVELOPER.APP_LICENSE_URL;

/** A checkbox to accept the terms of service and the privacy policy. */
export function LicenseConsent({ checked, onChange, sentence }: LicenseConsentProps) {
  const [start, terms, and, policy, end] = sentence;
  const toggle = () => onChange(!checked);
  return (
    <View style={styles.consent}>
      <Touchable role="checkbox" checked={checked} label={sentence.join('')} onPress={toggle}>
        <Icon
          name={checked ? 'checkboxMarked' : 'checkboxBlankOutline'}
          color={checked ? COLOR.COLOR_2550F7 : COLOR.COLOR_747474}
        />
      </Touchable>
      <Text style={[textStyles.detail, styles.sentence]} onPress={toggle}>
        {start}
        <DocumentLink name={terms} urls={USER_MANUAL} />
        {and}
        <DocumentLink name={policy} urls={USER_PRIVACY} />
        {end}
      </Text>
    </View>
  );
}

interface DocumentLinkProps {
  name: string;
  urls: Readonly<Record<ReturnType<typeof getCurrentLocal>, string>>;
}

function DocumentLink({ name, urls }: DocumentLinkProps) {
  return (
    <Text
      role="link"
      style={styles.link}
      onPress={() => SystemModule.openBrowser(urls[getCurrentLocal()])}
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
