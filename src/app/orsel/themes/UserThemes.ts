import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { LockReading } from '@orsel/framework/lock/LiveLockData';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { Theme, ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { reaction } from 'mobx';
import type { UserOfLock } from './LockAndUser';
import { tellRefusal } from './refusals';
import { askedText, askLock } from './requestThemeAction';
import { isUnderWay, type ThemeAction } from './themeRules';

interface Options extends UserOfLock {
  /** What another screen has read already. */
  readonly known?: ThemesOfUser;
  /** Looks at the themes whenever they have been read. */
  check(themes: ThemesOfUser): void;
}

/** A lock's themes, and what one of its users has chosen of them. */
export class UserThemes extends LockReading<ThemesOfUser> {
  private lastOrder: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly screen: BasePageStore,
    private readonly options: Options,
  ) {
    const { lockInfo: card, userInfo, known, check } = options;
    const ask = () => generalLocks().getCustomThemeInfoAndUserDetail(card, userInfo);
    super(screen, { card, ask, isAwaited: isUnderWay, known });
    screen.untilUnmount(
      reaction(
        () => this.value,
        (themes) => themes && check(themes),
      ),
    );
    screen.addListener(EventType.EVENT_TYPE_ON_THEME_CHANGED_SUCCESS, this.renew);
  }

  /**
   * For an order that goes out now: gives what shows the themes that come with the answer. If others have come
   * meanwhile, these may be old already. After each order they are read again anyway.
   */
  awaitAnswer(): (themes: ThemesOfUser) => void {
    const { value: former } = this;
    return (themes) => {
      if (this.value === former) {
        this.take(themes);
      }
    };
  }

  /**
   * Waits until the cloud has taken something for the lock to do about a theme, and gives whether it has.
   * `nothing`: what the user reads when the cloud tells neither the themes nor a reason.
   */
  async order(
    action: ThemeAction,
    { themeId, themeName }: Pick<Theme, 'themeId' | 'themeName'>,
    nothing: StringKey,
  ): Promise<boolean> {
    const { screen, options } = this;
    const { pageView } = screen;
    // What is to be asked depends on what has come of the last order.
    const order = this.lastOrder.then(() =>
      askLock(action, options, themeId, this.value?.userDetail),
    );
    const take = this.awaitAnswer();
    let isTaken = false;
    this.lastOrder = screen.request(order, {
      done: (themes) =>
        themes === null ? strings(nothing) : askedText(action, options, themeName, themes),
      take: (themes) => {
        isTaken = themes !== null;
        if (themes) {
          take(themes);
        } else if (!isTaken) {
          pageView.showHUDMessage(strings(nothing));
        }
      },
      onFailure: (failure) => tellRefusal(pageView, failure),
    });
    await this.lastOrder;
    return isTaken;
  }
}
