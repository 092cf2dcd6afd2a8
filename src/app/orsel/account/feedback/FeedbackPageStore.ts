import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, observable } from 'mobx';

const SHORTEST = 5;
/** Milliseconds. The log goes ahead of the text, and may be long. */
const LONGEST_UPLOAD = 60_000;

export class FeedbackPageStore extends BasePageStore {
  readonly name = 'FeedbackPageStore';
  readonly maxLength = 500;
  @observable accessor feedbackContent = '';

  protected override results = {
    [DomainType.LOCAL_MANAGER_FEEDBACK]: () => {
      this.pageView.showHUDMessage(strings('feedbackPage.logUploadSuccessMsg'));
      this.pageView.goBack();
    },
  };

  get inputTip() {
    return `(${this.feedbackContent.length}/${this.maxLength})`;
  }

  @actionBound changeContent(content: string) {
    this.feedbackContent = content;
  }

  readonly feedBack = () => {
    const { length } = this.feedbackContent.replace(/\s/g, '');
    if (length === 0) {
      this.pageView.showHUDMessage(strings('feedbackPage.noContentErrorMsg'));
    } else if (length < SHORTEST) {
      this.pageView.showHUDMessage(strings('feedbackPage.littleContentErrorMsg'));
    } else {
      this.pageView.showWarnPopup({
        content: strings('feedbackPage.uploadLogPopContent'),
        canBtnTxt: strings('feedbackPage.uploadLogPopCancelButtonTitle'),
        canBtnOnPress: () => this.send(false),
        confirmBtnTxt: strings('feedbackPage.uploadLogPopConfirmButtonTitle'),
        confirmBtnOnPress: () => this.send(true),
      });
    }
  };

  private send(withLog: boolean) {
    this.pageView.showHUDLoading({ delay: 0, timeout: withLog ? LONGEST_UPLOAD : undefined });
    LocalManagerController.getInstance().feedback(this, '', this.feedbackContent, withLog);
  }
}
