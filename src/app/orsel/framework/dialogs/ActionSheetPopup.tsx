import { BottomSheet } from '@components/BottomSheet';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ScrollView, StyleSheet, View } from 'react-native';

export interface SheetAction {
  title: string;
  color?: string;
}

interface ActionSheetPopupProps {
  headerTitle?: string;
  actions: readonly SheetAction[];
  cancelText: string;
  onAction: (index: number) => void;
  onClose: () => void;
}

export function ActionSheetPopup(props: ActionSheetPopupProps) {
  const { headerTitle, actions, cancelText, onAction, onClose } = props;
  return (
    <BottomSheet label={headerTitle} onPressOutside={onClose}>
      {headerTitle && <Text style={[textStyles.detail, styles.header]}>{headerTitle}</Text>}
      <ScrollView style={styles.actions}>
        {actions.map(({ title, color = COLOR.COLOR_2550F7 }, index) => (
          <Touchable key={title} style={styles.row} onPress={() => onAction(index)}>
            <Text style={[textStyles.body, styles.action, { color }]}>{title}</Text>
          </Touchable>
        ))}
      </ScrollView>
      <View style={styles.gap} />
      <Touchable style={styles.row} onPress={onClose}>
        <Text style={textStyles.body}>{cancelText}</Text>
      </Touchable>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  header: { textAlign: 'center', paddingHorizontal: 20, paddingVertical: 16 },
  actions: { flexGrow: 0 },
  row: {
    minHeight: 52,
    paddingHorizontal: 20,
    paddingVertical: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: COLOR.COLOR_E7E7E7,
  },
  action: { textAlign: 'center' },
  gap: { height: 8, backgroundColor: COLOR.background },
});
