/** Texts of three older screens, which show them in Chinese whatever the language of the app. */
export const ZH = {
  LOGIN_PAGE_COUNTRY_TIP: '国家/地区',
  LOGIN_PAGE_PLEASE_INPUT_PHONE: '请输入手机号',
  UPDATE_PHONENUMBER_PAGE_PLEASE_INPUT_PHONE: '请输入手机号',
  LOGIN_PAGE_PLEASE_INPUT_VERIFY_CODE: '请输入验证码',
  LOGIN_PAGE_VERIFY_TXT: '获取验证码',
  LOGIN_PAGE_VERIFY_SEND_SUCCESS: '验证码已发送',
  LOGIN_PAGE_PLEASE_INPUT_RIGHT_PHONE: '请输入正确的手机号',
  UPDATE_PHONENUMBER_BTN_TXT: '下一步',
  UPDATE_PHONENUMBER_CONFIRM_BTN_TXT: '确定修改',
  HELP_CENTER_TIP: '请根据门锁类型查看相应的产品手册',
} as const;
