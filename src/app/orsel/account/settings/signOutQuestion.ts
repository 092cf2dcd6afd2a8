/** As both settings screens ask it, in every language. */
export const signOutQuestion = {
  headerTitle: '退出登录',
  content: '确定退出当前账号？',
  canBtnTxt: '取消',
  confirmBtnTxt: '确定',
};
