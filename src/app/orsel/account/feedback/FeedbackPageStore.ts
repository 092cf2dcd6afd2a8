/*
 * Holds the feedback text and takes it through the length check, the question about the log and
 * the submission. feedBack itself sends nothing: it either complains or opens a popup, whose
 * buttons call send. After a success the user sees a message and is taken back.
 */
import { appWide } from '@orsel/appwide/AppWideController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable } from 'mobx';

/**
 * Compared with the text stripped of whitespace, so "  four  " counts as 4 and is refused.
 */
const MIN_LENGTH = 5;

export class FeedbackPageStore extends BasePageStore {
  readonly name = 'FeedbackPageStore';
  /**
   * The page hands this to the input, and the store doesn't check it again. Unlike the minimum, it
   * includes whitespace.
   */
  readonly maxLength = 500;
  @observable accessor feedbackContent = '';

  /** Number of characters, e.g. "(12/500)". */
  get inputTip() {
    // Counts the text as typed: "  four  " gives "(8/500)", although only 4 characters count
    // towards the minimum.
    return `(${this.feedbackContent.length}/${this.maxLength})`;
  }

  @actionBound changeContent(content: string) {
    this.feedbackContent = content;
  }

  /** Asks the user whether to include the app's log, and then sends the feedback. */
  @actionBound feedBack() {
    // The stripped copy is only measured. What gets sent is the text with its spaces and line
    // breaks.
    const { length } = this.feedbackContent.replace(/\s/g, '');
    if (length === 0) {
      this.pageView.showHUDMessage(strings('feedbackPage.noContentErrorMsg'));
    } else if (length < MIN_LENGTH) {
      this.pageView.showHUDMessage(strings('feedbackPage.littleContentErrorMsg'));
    } else {
      // Both buttons send the feedback. The cancel button only declines the log.
      this.pageView.showWarnPopup({
        content: strings('feedbackPage.uploadLogPopContent'),
        canBtnTxt: strings('feedbackPage.uploadLogPopCancelButtonTitle'),
        canBtnOnPress: () => this.send(false),
        confirmBtnTxt: strings('feedbackPage.uploadLogPopConfirmButtonTitle'),
        confirmBtnOnPress: () => this.send(true),
      });
    }
  }

  private send(withLog: boolean) {
    // The contact is empty, because the account's phone number is sent instead.
    const submission = appWide().feedback('', this.feedbackContent, withLog);
    // Passed on for a user who has left and also shown in onSuccess, so the wording is the same in
    // both cases.
    const successMessage = strings('feedbackPage.logUploadSuccessMsg');
    return this.submitChange(submission, {
      delay: 0,
      messageIfUserLeft: successMessage,
      onSuccess: () => {
        this.pageView.showHUDMessage(successMessage);
        this.pageView.goBack();
      },
    });
  }
}
