import { faultOfWifiName, faultOfWifiPassword } from './wifiValidation';

test.each([
  [faultOfWifiName, '', 'Wi-Fi 名称不能为空'],
  [faultOfWifiName, 'x'.repeat(31), undefined],
  [faultOfWifiName, '家'.repeat(15), undefined],
  [faultOfWifiName, '家'.repeat(16), 'Wi-Fi 名称长度不能大于 31 位'],
  [faultOfWifiName, "Robin's - home!", undefined],
  [faultOfWifiName, 'home[5]', 'Wi-Fi 名称中存在非法字符'],
  [faultOfWifiPassword, '', '请输入 Wi-Fi 密码'],
  [faultOfWifiPassword, '1234567', 'Wi-Fi 密码长度不能小于 8 位'],
  [faultOfWifiPassword, 'x'.repeat(31), undefined],
  [faultOfWifiPassword, 'x'.repeat(32), 'Wi-Fi 密码长度不能大于 31 位'],
])('%p(%p) is %p', (faultOf, text, fault) => {
  expect(faultOf(text)).toBe(fault);
});
