import { validateWifiName, validateWifiPassword } from './wifiValidation';

test.each([
  [validateWifiName, '', 'Wi-Fi 名称不能为空'],
  [validateWifiName, 'x'.repeat(31), undefined],
  [validateWifiName, '家'.repeat(15), undefined],
  [validateWifiName, '家'.repeat(16), 'Wi-Fi 名称长度不能大于 31 位'],
  [validateWifiName, "Robin's - home!", undefined],
  [validateWifiName, 'home[5]', 'Wi-Fi 名称中存在非法字符'],
  [validateWifiPassword, '', '请输入 Wi-Fi 密码'],
  [validateWifiPassword, '1234567', 'Wi-Fi 密码长度不能小于 8 位'],
  [validateWifiPassword, 'x'.repeat(31), undefined],
  [validateWifiPassword, 'x'.repeat(32), 'Wi-Fi 密码长度不能大于 31 位'],
])('%p(%p) returns %p', (validate, text, error) => {
  expect(validate(text)).toBe(error);
});
