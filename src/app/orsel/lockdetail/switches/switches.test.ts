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
const stranger = item('SystemSetting', '设置');
const [OFF, ON, GOES_ON, GOES_OFF] = [0, 1, 2, 3];
const shut = { online: 1, door: 1 };

beforeAll(() => setLanguage('zhCN'));

test.each<[string, FeatureButton, LockState, hasRoom: boolean, string, picture: string, boolean]>([
  ['on', adminLock, { ...shut, m_lock: ON }, false, '已反锁', 'on', false],
  ['going on', adminLock, { ...shut, m_lock: GOES_ON }, false, '已反锁', 'goes on', true],
  [
    'going on, with room',
    adminLock,
    { ...shut, m_lock: GOES_ON },
    true,
    '反锁启用中',
    'goes on',
    true,
  ],
  [
    'going off, with room',
    care,
    { ...shut, m_care: GOES_OFF },
    true,
    '看护关闭中',
    'goes off',
    true,
  ],
  ['off', childLock, { ...shut, m_child: OFF }, true, '童锁关', 'off', false],
  [
    'off, the lock asleep',
    childLock,
    { online: 2, door: 1, m_child: OFF },
    true,
    '童锁关',
    'off',
    true,
  ],
  [
    'off, the door open',
    childLock,
    { online: 1, door: 2, m_child: OFF },
    true,
    '童锁关',
    'off',
    true,
  ],
  ['not told', mainBolt, shut, true, '主锁舌', 'on', true],
  ['awaited', mainBolt, { ...shut, isPlaceholder: true }, true, '主锁舌', 'off', true],
  ['unknown', stranger, shut, true, '未知', 'on', true],
])('a switch that is %s', (_, button, lock, hasRoom, text, picture, isDimmed) => {
  expect(switchAppearance(button, lock, hasRoom)).toMatchObject({ text, picture, isDimmed });
});

const asks = (headerTitle: string, change: object, enablesChildLock = false) =>
  expect.objectContaining({
    headerTitle,
    command: expect.objectContaining({ change }),
    ...(enablesChildLock && { enablesChildLock }),
  });

test.each<[string, FeatureButton, LockState, unknown]>([
  ['on', childLock, { m_child: ON }, asks('童锁关闭确认', { m_child: OFF })],
  ['going on', childLock, { m_child: GOES_ON }, asks('提示', { m_child: OFF })],
  ['off', childLock, { m_child: OFF }, asks('童锁开启确认', { m_child: ON }, true)],
  ['going off', childLock, { m_child: GOES_OFF }, asks('提示', { m_child: ON })],
  ['not told', childLock, {}, { toast: expect.stringContaining('不支持童锁') }],
  ['awaited', childLock, { isPlaceholder: true }, undefined],
  ['off, asleep', adminLock, { online: 2, m_lock: OFF }, asks('电子反锁开启确认', { m_lock: ON })],
  ['off, the door ajar', adminLock, { door: 0, m_lock: OFF }, { toast: '门未关好无法切换反锁' }],
  ['off, the door open', adminLock, { door: 2, m_lock: OFF }, { toast: '开锁状态无法切换反锁' }],
  ['a bolt drawn back', mainBolt, { m_mainLock: OFF }, asks('主舌弹出确认', { m_mainLock: ON })],
  [
    'a bolt on its way',
    mainBolt,
    { m_mainLock: GOES_ON },
    { headerTitle: '提示', content: expect.anything() },
  ],
  ['a bolt that is out', mainBolt, { m_mainLock: ON }, undefined],
  ['unknown', stranger, {}, undefined],
])('a press on a switch that is %s', (_, button, lock, step) => {
  expect(resolveSwitchPress(button, { ...shut, ...lock })).toEqual(step);
});
