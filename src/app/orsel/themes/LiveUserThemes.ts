import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { reaction } from 'mobx';
import type { LockAndUser } from './LockAndUser';
import { requestThemeAction, themeActionText } from './requestThemeAction';
import { showThemeRejection } from './themeErrors';
import { hasPendingTask, type ThemeAction } from './themeRules';

interface Options extends LockAndUser {
  readonly cachedThemes?: ThemesOfUser;
  onThemesLoaded(themes: ThemesOfUser): void;
}

/** The themes of a lock, and the theme settings of one of its users. */
export class LiveUserThemes extends LiveLockData<ThemesOfUser> {
  private lastRequest: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly pageStore: BasePageStore,
    private readonly options: Options,
  ) {
    const { lockInfo: card, userInfo, cachedThemes, onThemesLoaded } = options;
    const fetch = () => generalLocks().getCustomThemeInfoAndUserDetail(card, userInfo);
    super(pageStore, { card, fetch, isPending: hasPendingTask, cachedValue: cachedThemes });
    pageStore.addCleanup(
      reaction(
        () => this.value,
        (themes) => themes && onThemesLoaded(themes),
      ),
    );
    pageStore.addListener(EventType.EVENT_TYPE_ON_THEME_CHANGED_SUCCESS, this.refreshSilently);
  }

  /**
   * Call this before sending a request. The returned function shows the themes in the response, unless other
   * themes were loaded in the meantime.
   */
  createResponseHandler(): (themes: ThemesOfUser) => void {
    const { value: previousValue } = this;
    return (themes) => {
      if (this.value === previousValue) {
        this.setValue(themes);
      }
    };
  }

  /**
   * Resolves to true if the cloud accepts the action. Shows `rejectionText` if the cloud rejects it without
   * giving a reason.
   */
  async requestAction(
    action: ThemeAction,
    { themeId, themeName }: Pick<Theme, 'themeId' | 'themeName'>,
    rejectionText: StringKey,
  ): Promise<boolean> {
    const { pageStore, options } = this;
    const { pageView } = pageStore;
    // Waits for the previous request, because it can change the `userDetail` that this one needs.
    const request = this.lastRequest.then(() =>
      requestThemeAction(action, options, themeId, this.value?.userDetail),
    );
    const handleResponse = this.createResponseHandler();
    let isAccepted = false;
    this.lastRequest = pageStore.request(request, {
      messageIfUserLeft: (themes) =>
        themes === null
          ? strings(rejectionText)
          : themeActionText(action, options, themeName, themes),
      onSuccess: (themes) => {
        // Null: the cloud has rejected the action. Undefined: the action was accepted, but the themes
        // couldn't be reloaded.
        isAccepted = themes !== null;
        if (themes) {
          handleResponse(themes);
        } else if (!isAccepted) {
          pageView.showHUDMessage(strings(rejectionText));
        }
      },
      onFailure: (failure) => showThemeRejection(pageView, failure),
    });
    await this.lastRequest;
    return isAccepted;
  }
}
