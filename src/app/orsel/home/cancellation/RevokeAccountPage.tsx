import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { VerificationCodeInput } from '@components/VerificationCodeInput';
import { WIDTH } from '@orsel/foundation/screen/scaling';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { createRef } from 'react';
import { RevokeAccountPageStore } from './RevokeAccountPageStore';

const PAGE_MARGIN = 16;

/** Deletes the account. The user enters the code that was sent by SMS when they requested the deletion. */
export class RevokeAccountPage extends BaseComponent<RevokeAccountPageStore> {
  private readonly code = createRef<VerificationCodeInput>();

  constructor(props: ScreenProps) {
    super(props, new RevokeAccountPageStore());
  }

  override render() {
    return (
      <Page
        footer={
          <Button
            kind="danger"
            title={strings('revokeAccountPage.accountRestTxt')}
            onPress={() => this.store.revokeAccount(this.code.current?.gettextString() ?? '')}
          />
        }
      >
        <Text role="heading" style={textStyles.heading}>
          {strings('revokeAccountPage.verifyPhoneTip')}
        </Text>
        <Text style={textStyles.detail}>{strings('revokeAccountPage.inputSMSTip')}</Text>
        <VerificationCodeInput ref={this.code} width={WIDTH() - 2 * PAGE_MARGIN} />
      </Page>
    );
  }
}
