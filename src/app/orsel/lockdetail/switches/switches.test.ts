import type { FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { setLanguage } from '@orsel/i18n/strings';
import type { LockState } from '../LockState';
import { switchAppearance } from './switchAppearance';
import { resolveSwitchPress } from './switchPress';

const item = (Code: FeatureButton['Code'], Desc: string): FeatureButton => ({
  Code,
  Desc,
  Icon: { Selected: 'on', Unselected: 'off', Selecting: 'goes on', Unselecting: 'goes off' },
});
const adminLock = item('ElectronicReverseLock', '反锁');
const childLock = item('ChildLock', '童锁');
const care = item('OneKeyCare', '看护');
const mainBolt = item('MainLockState', '主锁舌');
const unknownSwitch = item('SystemSetting', '设置');
const [OFF, ON, SWITCHING_ON, SWITCHING_OFF] = [0, 1, 2, 3];
const readyLock = { online: 1, door: 1 };

beforeAll(() => setLanguage('zhCN'));

// Columns: title, switch, status of the lock, whether there is room for long texts, text, picture, dimmed.
test.each<[string, FeatureButton, LockState, hasRoom: boolean, string, picture: string, boolean]>([
  ['on', adminLock, { ...readyLock, m_lock: ON }, false, '已反锁', 'on', false],
  [
    'switching on',
    adminLock,
    { ...readyLock, m_lock: SWITCHING_ON },
    false,
    '已反锁',
    'goes on',
    true,
  ],
  [
    'switching on in a wide row',
    adminLock,
    { ...readyLock, m_lock: SWITCHING_ON },
    true,
    '反锁启用中',
    'goes on',
    true,
  ],
  [
    'switching off in a wide row',
    care,
    { ...readyLock, m_care: SWITCHING_OFF },
    true,
    '看护关闭中',
    'goes off',
    true,
  ],
  ['off', childLock, { ...readyLock, m_child: OFF }, true, '童锁关', 'off', false],
  [
    'off while the lock is asleep',
    childLock,
    { online: 2, door: 1, m_child: OFF },
    true,
    '童锁关',
    'off',
    true,
  ],
  [
    'off while the door is unlocked',
    childLock,
    { online: 1, door: 2, m_child: OFF },
    true,
    '童锁关',
    'off',
    true,
  ],
  ['missing in the status', mainBolt, readyLock, true, '主锁舌', 'on', true],
  ['still loading', mainBolt, { ...readyLock, isPlaceholder: true }, true, '主锁舌', 'off', true],
  ['unknown to the app', unknownSwitch, readyLock, true, '未知', 'on', true],
])('shows a switch that is %s', (_, button, lock, hasRoom, text, picture, isDimmed) => {
  expect(switchAppearance(button, lock, hasRoom)).toMatchObject({ text, picture, isDimmed });
});

const confirmation = (headerTitle: string, change: object, enablesChildLock = false) =>
  expect.objectContaining({
    headerTitle,
    command: expect.objectContaining({ change }),
    ...(enablesChildLock && { enablesChildLock }),
  });

test.each<[string, FeatureButton, LockState, unknown]>([
  [
    'a switch that is on',
    childLock,
    { m_child: ON },
    confirmation('童锁关闭确认', { m_child: OFF }),
  ],
  [
    'a switch that is switching on',
    childLock,
    { m_child: SWITCHING_ON },
    confirmation('提示', { m_child: OFF }),
  ],
  [
    'a switch that is off',
    childLock,
    { m_child: OFF },
    confirmation('童锁开启确认', { m_child: ON }, true),
  ],
  [
    'a switch that is switching off',
    childLock,
    { m_child: SWITCHING_OFF },
    confirmation('提示', { m_child: ON }),
  ],
  [
    'a switch that is missing in the status',
    childLock,
    {},
    { toast: expect.stringContaining('不支持童锁') },
  ],
  ['a switch that is still loading', childLock, { isPlaceholder: true }, undefined],
  [
    'a switch while the lock is asleep',
    adminLock,
    { online: 2, m_lock: OFF },
    confirmation('电子反锁开启确认', { m_lock: ON }),
  ],
  [
    'a switch while the door is ajar',
    adminLock,
    { door: 0, m_lock: OFF },
    { toast: '门未关好无法切换反锁' },
  ],
  [
    'a switch while the door is unlocked',
    adminLock,
    { door: 2, m_lock: OFF },
    { toast: '开锁状态无法切换反锁' },
  ],
  [
    'the retracted main bolt',
    mainBolt,
    { m_mainLock: OFF },
    confirmation('主舌弹出确认', { m_mainLock: ON }),
  ],
  [
    'the main bolt while it extends',
    mainBolt,
    { m_mainLock: SWITCHING_ON },
    { headerTitle: '提示', content: expect.anything() },
  ],
  ['the extended main bolt', mainBolt, { m_mainLock: ON }, undefined],
  ["a switch that the app doesn't know", unknownSwitch, {}, undefined],
])('handles a press on %s', (_, button, lock, result) => {
  expect(resolveSwitchPress(button, { ...readyLock, ...lock })).toEqual(result);
});
