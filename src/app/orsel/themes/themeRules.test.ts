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

const theme = (themeType: number, themeDownload: number, themeDesc: ThemeDesc = {}): Theme => ({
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
  [0, true, true, false],
  [0, false, false, false],
  [1, false, true, true],
  [2, true, false, true],
])(
  'status %i with the theme enabled: %s',
  (customEnabledStatus, customEnabled, isOn, isPending) => {
    expect(getThemeSwitch({ customEnabled, customEnabledStatus })).toEqual({ isOn, isPending });
  },
);

test.each([
  [0, 0, 3, false],
  [1, 0, 4, true],
  [0, 1, 4, true],
  [0, 2, 4, false],
])('synced %i and status %i: theme %i', (themeSyncedStatus, customEnabledStatus, id, isSetting) => {
  const choice = { themeSyncedStatus, customEnabledStatus, themeId: 3, themeIdSyncing: 4 };
  expect([currentThemeId(choice), isBeingSet(choice)]).toEqual([id, isSetting]);
});

const settled = { themeSyncedStatus: 0, customEnabledStatus: 0, themeIdSyncing: 0 };
const other = { ...settled, themeId: 2 };
const current = { ...settled, themeId: 1 };
const waiting = { ...other, themeSyncedStatus: 1, themeIdSyncing: 1 };
const { DEFAULT_THEME: builtIn, COMMON_THEME: shared, PERSONAL_THEME_FROM_PARTNER: own } = type;

test.each<[string, number, number, object, ThemeStatus]>([
  ['new', own, state.NOT_SET, other, { actions: ['set', 'delete'] }],
  ['new', shared, state.NOT_SET, other, { actions: ['set'] }],
  ['chosen', shared, state.NOT_SET, waiting, { task: 'setting', actions: [] }],
  ['sent', shared, state.SETTING, waiting, { task: 'sending', actions: [] }],
  ['there', builtIn, state.IS_SETTED, other, { actions: ['set'] }],
  ['there', own, state.IS_SETTED, other, { actions: ['set', 'delete'] }],
  ['there', shared, state.IS_SETTED, other, { actions: ['set', 'remove'] }],
  ['there and chosen', own, state.IS_SETTED, waiting, { task: 'setting', actions: [] }],
  ['on show', builtIn, state.IS_SETTED, current, { actions: [] }],
  ['on show', own, state.IS_SETTED, current, { actions: ['delete'] }],
  ['on show', shared, state.IS_SETTED, current, { actions: ['remove'] }],
  [
    'removed',
    shared,
    state.REMOVE_FROM_LOCK,
    current,
    { task: 'removing', actions: ['cancelRemove'] },
  ],
  [
    'deleted',
    own,
    state.DELETE_SETTED_THEME,
    other,
    { task: 'deleting', actions: ['cancelDelete'] },
  ],
  [
    'deleted',
    own,
    state.DELETE_UNSETTED_THEME,
    other,
    { task: 'deleting', actions: ['cancelDelete'] },
  ],
  ['unheard of', own, 9, other, { actions: [] }],
])('a theme that is %s, of type %i', (_, themeType, themeDownload, choice, offer) => {
  expect(getThemeStatus(theme(themeType, themeDownload), choice)).toEqual(offer);
});

test.each<[string | undefined, number, ThemeCategory[]]>([
  ['jpg', own, ['all', 'personal']],
  [undefined, shared, ['all', 'public']],
  ['GIF', own, ['dynamic']],
])('a picture of type %s from %i', (fileType, themeType, places) => {
  const shelves: ThemeCategory[] = ['all', 'personal', 'public', 'dynamic'];
  const picture = theme(themeType, state.NOT_SET, { fileType });
  expect(shelves.filter((shelf) => isInCategory(picture, shelf))).toEqual(places);
});

test('one step a second; one that was too early does not count', () => {
  let now = 0;
  const pace = new RateLimiter(() => now);
  const steps = [0, 999, 1000, 1999, 2000].map((time) => {
    now = time;
    return pace.tryAcquire();
  });
  expect(steps).toEqual([true, false, true, false, true]);
});
