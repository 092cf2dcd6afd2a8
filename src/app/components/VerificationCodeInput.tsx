import { COLOR } from '@orsel/foundation/constants/COLOR';
import { WIDTH } from '@orsel/foundation/screen/scaling';
import { strings } from '@orsel/i18n/strings';
import { Component, type ComponentRef, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from './Text';
import { TextInput } from './TextInput';

interface VerificationCodeInputProps {
  /** Number of digits. */
  inputSize?: number;
  width?: number;
  /** Called when all digits have been entered. */
  finish?: (code: string) => void;
}

/** An input for an SMS code with one box per digit. */
export class VerificationCodeInput extends Component<
  VerificationCodeInputProps,
  { textString: string }
> {
  override state = { textString: '' };
  private readonly input = createRef<ComponentRef<typeof TextInput>>();
  private focusTimer: ReturnType<typeof setTimeout> | undefined;

  override componentDidMount() {
    // Opening the keyboard earlier would disturb the screen's transition.
    this.focusTimer = setTimeout(() => this.input.current?.focus(), 500);
  }

  override componentWillUnmount() {
    clearTimeout(this.focusTimer);
  }

  gettextString(): string {
    return this.state.textString;
  }

  private readonly handleChangeText = (text: string) => {
    const { inputSize = 6, finish } = this.props;
    // Pasted text may contain blanks, and some keyboards have more than digits.
    const textString = text.replace(/\D/g, '').slice(0, inputSize);
    if (textString === this.state.textString) {
      return;
    }
    this.setState({ textString });
    if (textString.length === inputSize) {
      finish?.(textString);
    }
  };

  override render() {
    const { inputSize = 6, width = WIDTH() * 0.8 } = this.props;
    const { textString } = this.state;
    return (
      <View style={[styles.row, { width }]}>
        {Array.from({ length: inputSize }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: boxes have no identity other than their index.
          <View key={index} style={[styles.box, index === textString.length && styles.next]}>
            <Text style={styles.digit}>{textString[index]}</Text>
          </View>
        ))}
        {/* An invisible input over the boxes. Pressing anywhere on them opens the keyboard. */}
        <TextInput
          ref={this.input}
          caretHidden
          value={textString}
          onChangeText={this.handleChangeText}
          inputMode="numeric"
          autoComplete="one-time-code"
          aria-label={strings('loginPage.pleaseInputSMS')}
          style={styles.input}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignSelf: 'center', gap: 12, height: 48 },
  box: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 2,
    borderColor: COLOR.COLOR_A3A3A3,
  },
  next: { borderColor: COLOR.COLOR_2550F7 },
  digit: { fontSize: 25, color: COLOR.COLOR_141418 },
  input: { ...StyleSheet.absoluteFill, opacity: 0 },
});
