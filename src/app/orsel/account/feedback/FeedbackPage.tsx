/*
 * Draws the feedback form: a multi-line input with a character counter, and a submit button below
 * it. The text lives in the store. An edit goes out through changeContent and comes back as the
 * input's value, so the class has to be an observer for the input and the counter to follow.
 * Submitting goes through onSubmit, after which the store checks the text and asks about the log.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { CARD_RADIUS } from '@components/RADIUS';
import { Text } from '@components/Text';
import { TextInput } from '@components/TextInput';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { dismissKeyboard } from '@platform/keyboard';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { FeedbackPageStore } from './FeedbackPageStore';

@observer
export class FeedbackPage extends BaseComponent<FeedbackPageStore> {
  constructor(props: ScreenProps) {
    super(props, new FeedbackPageStore());
  }

  private readonly onSubmit = () => {
    // feedBack answers with a message or a popup, and the keyboard would otherwise still be up
    // when either appears.
    dismissKeyboard();
    this.store.feedBack();
  };

  override render() {
    const { store } = this;
    // Used twice: as the hint in the empty field, and as the label that still names the field to
    // screen readers once text has replaced the hint.
    const placeholder = strings('feedbackPage.contentPlaceholderTitle');
    return (
      <Page>
        <View style={styles.box}>
          <TextInput
            multiline
            style={styles.input}
            value={store.feedbackContent}
            onChangeText={store.changeContent}
            maxLength={store.maxLength}
            placeholder={placeholder}
            placeholderTextColor={COLOR.COLOR_747474}
            aria-label={placeholder}
          />
          <Text style={[textStyles.caption, styles.tip]}>{store.inputTip}</Text>
        </View>
        <Button title={strings('feedbackPage.submitButtonTitle')} onPress={this.onSubmit} />
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  box: { padding: 16, gap: 8, borderRadius: CARD_RADIUS, backgroundColor: COLOR.COLOR_WHITE },
  input: {
    height: 160,
    padding: 0,
    fontSize: 16,
    lineHeight: 24,
    color: COLOR.COLOR_333333,
    textAlignVertical: 'top',
  },
  tip: { textAlign: 'right' },
});
