import { Button } from '@components/Button';
import { Icon, type IconName } from '@components/Icon';
import { icons } from '@components/icons.generated';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { Examples } from '../Example';

const noop = () => undefined;

const page = (content: ReactNode) => (
  <ScrollView contentContainerStyle={styles.page}>{content}</ScrollView>
);

export const widgets: Examples = {
  'Text styles': () =>
    page(
      Object.entries(textStyles).map(([name, style]) => (
        <Text key={name} style={style}>
          {name}: Front door, 前门, 前門
        </Text>
      )),
    ),
  Icons: () =>
    page(
      <View style={styles.icons}>
        {(Object.keys(icons) as IconName[]).map((name) => (
          <View key={name} style={styles.icon}>
            <Icon name={name} />
            <Text style={textStyles.caption}>{name}</Text>
          </View>
        ))}
      </View>,
    ),
  Buttons: () =>
    page(
      <>
        <Button title="The one thing to do" onPress={noop} />
        <Button title="Another" kind="quiet" onPress={noop} />
        <Button title="Not now" disabled onPress={noop} />
      </>,
    ),
};

const styles = StyleSheet.create({
  page: { padding: 20, gap: 16 },
  icons: { flexDirection: 'row', flexWrap: 'wrap' },
  icon: { width: '50%', alignItems: 'center', gap: 4, paddingVertical: 12 },
});
