/*
 * Checks the rules for themes with tables of inputs and expected results, without a screen, a lock
 * or a cloud. Plain objects stand for a theme and for the user's choice, and the functions derive
 * from them the switch, the current theme, the possible actions and the tab. The last test drives
 * the rate limiter with a clock of its own, so no test has to wait for real time.
 */
import { themes } from '@orsel/foundation/constants/themes';
import type { Theme, ThemeDesc } from '@orsel/generallock/themes';
import { RateLimiter } from './RateLimiter';
import {
  currentThemeId,
  getThemeStatus,
  getThemeSwitch,
  isBeingSet,
  isInCategory,
  type ThemeCategory,
  type ThemeStatus,
} from './themeRules';

const { THEME_DOWNLOAD_STATE: state, THEME_TYPE: type } = themes;

/**
 * The ID is fixed at 1, so whether the theme is the current one depends on the choice alone.
 */
const createTheme = (
  themeType: number,
  themeDownload: number,
  themeDesc: ThemeDesc = {},
): Theme => ({
  themeId: 1,
  themeName: '',
  themeType,
  themeDownload,
  themeDesc,
  themeUploadUid: 0,
  themeDeviceSort: 0,
  themeDefaultSort: 0,
});

test.each([
  // customEnabledStatus (1: turning on, 2: turning off), customEnabled, isOn, isPending
  [0, true, true, false],
  [0, false, false, false],
  [1, false, true, true],
  [2, true, false, true],
])(
  'reads the switch from customEnabledStatus %i and customEnabled %s',
  (customEnabledStatus, customEnabled, isOn, isPending) => {
    // A pending status overrides `customEnabled`: status 2 with `customEnabled` true gives `isOn`
    // false, because only status 1 means on.
    expect(getThemeSwitch({ customEnabled, customEnabledStatus })).toEqual({ isOn, isPending });
  },
);

test.each([
  // themeSyncedStatus, customEnabledStatus, ID of the current theme, isBeingSet
  [0, 0, 3, false],
  [1, 0, 4, true],
  [0, 1, 4, true],
  [0, 2, 4, false],
])(
  'reads the theme from themeSyncedStatus %i and customEnabledStatus %i: %i',
  (themeSyncedStatus, customEnabledStatus, id, isSetting) => {
    // The two IDs differ, so the result reveals which field was read. With customEnabledStatus 2,
    // the ID is already 4, but nothing is being set, because the theme is being turned off.
    const choice = { themeSyncedStatus, customEnabledStatus, themeId: 3, themeIdSyncing: 4 };
    expect([currentThemeId(choice), isBeingSet(choice)]).toEqual([id, isSetting]);
  },
);

// What the user has chosen. The tested theme has the ID 1.
const synced = { themeSyncedStatus: 0, customEnabledStatus: 0, themeIdSyncing: 0 };
const otherChosen = { ...synced, themeId: 2 };
const testedChosen = { ...synced, themeId: 1 };
/**
 * `themeId` stays 2 here. The tested theme is current only because a pending change makes
 * `currentThemeId` read `themeIdSyncing`.
 */
const testedPending = { ...otherChosen, themeSyncedStatus: 1, themeIdSyncing: 1 };
const {
  DEFAULT_THEME: builtIn,
  COMMON_THEME: shared,
  PERSONAL_THEME_FROM_PARTNER: personal,
} = type;

test.each<[string, number, number, object, ThemeStatus]>([
  // State of the theme, its type, `themeDownload`, the user's choice, expected status
  ['new', personal, state.NOT_SET, otherChosen, { actions: ['set', 'delete'] }],
  ['new', shared, state.NOT_SET, otherChosen, { actions: ['set'] }],
  ['chosen by the user', shared, state.NOT_SET, testedPending, { task: 'setting', actions: [] }],
  [
    'being sent to the lock',
    shared,
    state.SETTING,
    testedPending,
    { task: 'sending', actions: [] },
  ],
  ['on the lock', builtIn, state.IS_SETTED, otherChosen, { actions: ['set'] }],
  ['on the lock', personal, state.IS_SETTED, otherChosen, { actions: ['set', 'delete'] }],
  ['on the lock', shared, state.IS_SETTED, otherChosen, { actions: ['set', 'remove'] }],
  [
    'on the lock and chosen by the user',
    personal,
    state.IS_SETTED,
    testedPending,
    { task: 'setting', actions: [] },
  ],
  ['current', builtIn, state.IS_SETTED, testedChosen, { actions: [] }],
  ['current', personal, state.IS_SETTED, testedChosen, { actions: ['delete'] }],
  ['current', shared, state.IS_SETTED, testedChosen, { actions: ['remove'] }],
  [
    'being removed',
    shared,
    state.REMOVE_FROM_LOCK,
    testedChosen,
    { task: 'removing', actions: ['cancelRemove'] },
  ],
  [
    'being deleted',
    personal,
    state.DELETE_SETTED_THEME,
    otherChosen,
    { task: 'deleting', actions: ['cancelDelete'] },
  ],
  [
    'being deleted',
    personal,
    state.DELETE_UNSETTED_THEME,
    otherChosen,
    { task: 'deleting', actions: ['cancelDelete'] },
  ],
  ['in an unknown state', personal, 9, otherChosen, { actions: [] }],
])(
  'returns task and actions for a theme that is %s (type %i)',
  (_, themeType, themeDownload, choice, expected) => {
    // `toEqual` compares arrays in order, so this also checks the order of the buttons.
    expect(getThemeStatus(createTheme(themeType, themeDownload), choice)).toEqual(expected);
  },
);

test.each<[string | undefined, number, ThemeCategory[]]>([
  ['jpg', personal, ['all', 'personal']],
  [undefined, shared, ['all', 'public']],
  ['GIF', personal, ['dynamic']],
])('sorts a %s file of theme type %i into tabs', (fileType, themeType, expected) => {
  // The order matches the expected arrays, because `filter` keeps it. The GIF is personal but
  // appears only under `dynamic`, because `isInCategory` checks for that first.
  const categories: ThemeCategory[] = ['all', 'personal', 'public', 'dynamic'];
  const picture = createTheme(themeType, state.NOT_SET, { fileType });
  expect(categories.filter((category) => isInCategory(picture, category))).toEqual(expected);
});

test('allows one request per second, without counting rejected ones', () => {
  let now = 0;
  const rateLimiter = new RateLimiter(() => now);
  // The request at 999 is rejected and must not restart the interval. Otherwise, the one at 1000
  // would come only 1 ms later and be rejected too.
  const steps = [0, 999, 1000, 1999, 2000].map((time) => {
    now = time;
    return rateLimiter.tryAcquire();
  });
  expect(steps).toEqual([true, false, true, false, true]);
});
