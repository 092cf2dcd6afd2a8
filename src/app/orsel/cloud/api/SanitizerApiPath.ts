/** Paths of the calls for air sanitizers. */
export const SanitizerApiPath = {
  API_POST_SANITIZER_REGISTER_INFO: '/app/sanitizer/reg',
  API_POST_SANITIZER_GET_DETAIL_BY_BAR_CODE: '/app/sanitizer/detailByBarCode',
  API_POST_SANITIZER_BIND_INFO: '/app/sanitizer/bind',
  API_POST_SANITIZER_USER_LIST_INFO: '/app/sanitizer/userlist',
  API_POST_SANITIZER_UNBIND_INFO: '/app/sanitizer/unbind',
  API_POST_SANITIZER_RESET_INFO: '/app/sanitizer/reset',
  API_POST_SANITIZER_SHARE_BING_INFO: '/app/sanitizer/shareBind',
  API_POST_SANITIZER_DETAIL_INFO: '/app/sanitizer/detail',
  API_POST_SANITIZER_AUTH_DETAIL_INFO: '/app/sanitizer/authDetail',
  API_POST_SANITIZER_SET_NICK_NAME_INFO: '/app/sanitizer/setNickname',
  API_POST_SANITIZER_RUN_INFO: '/app/sanitizer/runInfo',
  API_POST_SANITIZER_GET_EXT_DATA: '/app/sanitizer/extDataBySn',
  API_POST_SANITIZER_FIRMWARE_UPLOAD: '/update/firmware/upload',
  API_POST_SANITIZER_FIRMWARE_LAST: '/update/firmware/last',
} as const;
