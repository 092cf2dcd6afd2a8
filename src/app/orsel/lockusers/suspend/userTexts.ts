import { strings } from '@orsel/i18n/strings';
import type { SuspensionTexts } from './Suspension';

export const actionTitles = {
  active: 'editLockUserInfoPage.pauseUsingTitle',
  paused: 'editLockUserInfoPage.resumeUsingTitle',
  pausing: 'editLockUserInfoPage.cancelPauseUsingTitle',
  resuming: 'editLockUserInfoPage.cancelResumeUsingTitle',
} as const;

export const userTexts = (): SuspensionTexts => ({
  confirmations: {
    active: {
      headerTitle: strings('editLockUserInfoPage.pauseUsingTitle'),
      content: strings('editLockUserInfoPage.pauseUsingContent'),
    },
    paused: {
      headerTitle: strings('editLockUserInfoPage.resumeUsingTitle'),
      content: strings('editLockUserInfoPage.resumeUsingContent'),
    },
    pausing: {
      headerTitle: strings('editLockUserInfoPage.cancelPauseTitle'),
      content: strings('editLockUserInfoPage.cancelPauseContent'),
      confirmBtnTxt: strings('editLockUserInfoPage.cancelPauseButtonTitle'),
    },
    resuming: {
      headerTitle: strings('editLockUserInfoPage.cancelResumeTitle'),
      content: strings('editLockUserInfoPage.cancelResumeContent'),
      confirmBtnTxt: strings('editLockUserInfoPage.cancelResumeButtonTitle'),
    },
  },
  // Despite its key, this text is 'Please enter the door lock admin password'.
  passwordPromptTitle: strings('editLockUserInfoPage.passwordNotSetContent'),
  cancelled: {
    pausing: strings('editLockUserInfoPage.cancelPauseSuccessTitle'),
    resuming: strings('editLockUserInfoPage.cancelResumeSuccessTitle'),
  },
  requestedByOtherUser: {
    headerTitle: strings('editLockUserInfoPage.operationFailedTitle'),
    content: strings('editLockUserInfoPage.operationFailedContent'),
    confirmBtnTxt: strings('common.confirmTxt'),
  },
});
