import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { themes as constants } from '@orsel/foundation/constants/themes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loaded } from '@orsel/framework/Loaded';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import type { ThemesOfUser } from '@orsel/generallock/themes';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { reaction } from 'mobx';
import { LockNews } from './LockNews';
import { tellFailed, tellReason } from './refusals';
import type { ThemeReport } from './ThemeReport';
import type { UserOfLock } from './UserOfLock';

const { REMOVE_THEME_FROM_LOCK } = constants.THEME_OPERATE_RECORD_TYPE;

interface Options extends UserOfLock {
  /** What another screen has read already. */
  readonly known?: ThemesOfUser;
  /** Looks at the themes whenever they have been read. */
  check(themes: ThemesOfUser): void;
  /** Whether the themes may be others after this. */
  isNews(report: ThemeReport): boolean;
  /** The screen has words of its own for this. */
  isToldElsewhere?(report: ThemeReport): boolean;
  /** The themes can't be read. */
  onFailure(failure: BaseException): void;
}

/** A lock's themes, and what one of its users has chosen of them. News of the lock renews them. */
export class UserThemes extends Loaded<ThemesOfUser> {
  readonly news: LockNews;
  /** What was asked last, be it about the themes or of the lock. */
  private readonly last: { question?: Operation<unknown> };
  /** What this screen waits for; the answer brings the themes. */
  private asked: Operation<unknown> | undefined;

  constructor(
    private readonly screen: BasePageStore,
    options: Options,
  ) {
    const { lockInfo, userInfo, known, isNews, isToldElsewhere, onFailure } = options;
    const locks = generalLocks();
    const last: UserThemes['last'] = {};
    const read = () => {
      const question = locks.getCustomThemeInfoAndUserDetail(lockInfo, userInfo);
      last.question = question;
      return question;
    };
    super(screen, read, onFailure);
    this.last = last;
    if (known) {
      this.take(known);
    }
    screen.untilUnmount(
      reaction(
        () => this.value,
        (themes) => themes && options.check(themes),
      ),
    );
    screen.addListener(EventType.EVENT_TYPE_ON_THEME_CHANGED_SUCCESS, () => {
      if (!this.asked) {
        this.load();
      }
    });
    this.news = new LockNews(screen, options, {
      isUrgent: (report) => this.isUrgent(report),
      isToldElsewhere,
      onNews: (reports) => {
        if (reports.length === 0 || reports.some(isNews)) {
          this.load();
        }
      },
    });
  }

  /** Others see the themes that the user doesn't. */
  private isUrgent({ result, optType, themeId }: ThemeReport) {
    const isOther = themeId !== this.value?.userDetail?.themeId;
    return result === ThemeResult.TIMED_OUT || (optType === REMOVE_THEME_FROM_LOCK && isOther);
  }

  /**
   * Something is asked of the lock. Gives what takes the themes that come with the answer. When more has
   * been asked meanwhile, they may be old already: they are read again, and show until then unless others
   * have come.
   */
  follow(question: Operation<unknown>): (themes: ThemesOfUser) => void {
    this.last.question = question;
    this.asked = question;
    question.then(() => {
      if (this.asked === question) {
        this.asked = undefined;
      }
    });
    const { value: former } = this;
    return (themes) => {
      const isLast = this.last.question === question;
      if (isLast || this.value === former) {
        this.take(themes);
      }
      if (!isLast) {
        this.load();
      }
    };
  }

  /**
   * Waits until the cloud has taken something for the lock to do, and shows the themes as they are then.
   * `nothing`: what the user reads when the cloud tells neither them nor a reason. Gives whether it has
   * taken it.
   */
  async change(question: Operation<ThemesOfUser | null>, nothing: StringKey): Promise<boolean> {
    const { pageView } = this.screen;
    const take = this.follow(question);
    await this.screen.request(question, {
      take: (themes) => {
        if (themes) {
          take(themes);
        } else {
          pageView.showHUDMessage(strings(nothing));
        }
      },
      onFailure: (failure) => this.onRefused(failure),
    });
    return !this.screen.isLeft && !!(await question).data;
  }

  private onRefused(failure: BaseException) {
    const { pageView } = this.screen;
    const isKnown = tellReason(pageView, failure);
    if (!isKnown) {
      tellFailed(pageView, failure);
    }
    const isOld = Number(failure.code) === errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED;
    if (!isKnown || isOld) {
      this.load();
    }
  }
}
