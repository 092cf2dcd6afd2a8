import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { reaction } from 'mobx';
import type { LockAndUser } from './LockAndUser';
import { showThemeRefusal } from './refusals';
import { requestThemeAction, themeActionText } from './requestThemeAction';
import { hasPendingTask, type ThemeAction } from './themeRules';

interface Options extends LockAndUser {
  /** What another screen has read already. */
  readonly known?: ThemesOfUser;
  /** Looks at the themes whenever they have been read. */
  onThemesLoaded(themes: ThemesOfUser): void;
}

/** A lock's themes, and what one of its users has chosen of them. */
export class UserThemes extends LiveLockData<ThemesOfUser> {
  private lastRequest: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly screen: BasePageStore,
    private readonly options: Options,
  ) {
    const { lockInfo: card, userInfo, known, onThemesLoaded } = options;
    const fetch = () => generalLocks().getCustomThemeInfoAndUserDetail(card, userInfo);
    super(screen, { card, fetch, isPending: hasPendingTask, cachedValue: known });
    screen.untilUnmount(
      reaction(
        () => this.value,
        (themes) => themes && onThemesLoaded(themes),
      ),
    );
    screen.addListener(EventType.EVENT_TYPE_ON_THEME_CHANGED_SUCCESS, this.refreshSilently);
  }

  /**
   * For an order that goes out now: gives what shows the themes that come with the answer. If others have come
   * meanwhile, these may be old already. After each order they are read again anyway.
   */
  createAnswerHandler(): (themes: ThemesOfUser) => void {
    const { value: former } = this;
    return (themes) => {
      if (this.value === former) {
        this.setValue(themes);
      }
    };
  }

  /**
   * Waits until the cloud has taken something for the lock to do about a theme, and gives whether it has.
   * `nothing`: what the user reads when the cloud tells neither the themes nor a reason.
   */
  async requestAction(
    action: ThemeAction,
    { themeId, themeName }: Pick<Theme, 'themeId' | 'themeName'>,
    noAnswerText: StringKey,
  ): Promise<boolean> {
    const { screen, options } = this;
    const { pageView } = screen;
    // What is to be asked depends on what has come of the last order.
    const order = this.lastRequest.then(() =>
      requestThemeAction(action, options, themeId, this.value?.userDetail),
    );
    const take = this.createAnswerHandler();
    let isTaken = false;
    this.lastRequest = screen.request(order, {
      messageIfUserLeft: (themes) =>
        themes === null
          ? strings(noAnswerText)
          : themeActionText(action, options, themeName, themes),
      onSuccess: (themes) => {
        isTaken = themes !== null;
        if (themes) {
          take(themes);
        } else if (!isTaken) {
          pageView.showHUDMessage(strings(noAnswerText));
        }
      },
      onFailure: (failure) => showThemeRefusal(pageView, failure),
    });
    await this.lastRequest;
    return isTaken;
  }
}
