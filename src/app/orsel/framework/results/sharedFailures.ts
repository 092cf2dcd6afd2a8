import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { strings } from '@orsel/i18n/strings';
import type { StoreWithWebPages } from '../store/StoreWithWebPages';
import { endRefusedSession } from './endRefusedSession';

type SharedFailure = (store: StoreWithWebPages, failure: BaseException) => void;

const warn = (store: StoreWithWebPages, content?: string) =>
  store.pageView.showWarnPopup({
    headerTitle: strings('common.warmTipTxt'),
    content,
    confirmBtnTxt: strings('common.IKnowTxt'),
  });

/** By code: failures with an answer of their own on every screen, in place of the toast. */
export const failuresByCode: Partial<Record<number, SharedFailure>> = {
  [BaseException.ERR_UNTREATED_LOCK_NOTI_COUNT]: (store, failure) =>
    warn(store, failure.displayMessage),
  [BaseException.INIT_ECC_KEY_PAIR_ERROR]: (store) => store.pageView.toLostKeyAlertPage(),
  [BaseException.ERROR_HTTP_AUTH_EXPIRE]: (store) => endRefusedSession(store.pageView),
};

/** By request type: what every screen shows besides. */
export const failuresByRequest: Partial<Record<number, SharedFailure>> = {
  [DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING]: (store) =>
    warn(store, strings('common.remoteManageExistPopContent')),
  [DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD]: (store) =>
    warn(store, strings('common.remoteManageNoPwdPopContent')),
  [DomainType.LOCK_NOT_OPEN_KEEPALIVE]: (store, failure) =>
    store.showNotOpenKeepAlivePopup(versionIn(failure)),
  [DomainType.NOT_OPEN_KEEPALIVE]: (store, failure) =>
    store.showNotOpenKeepAlivePopup(versionIn(failure)),
  [DomainType.OPEN_KEEPALIVE_NOT_ONLINE]: (store, failure) =>
    store.showKeepAliveNotOnlinePopup(versionIn(failure)),
  [DomainType.ACCOUNT_CONTROL_LOGOUT_AUTO]: (store) => store.pageView.sessionExpireToLoginPage(),
  [DomainType.ACCOUNT_CHECK_KEY_LABEL_STATUS_ACCOUNT]: ({ pageView }, { code }) => {
    if (keyServiceIsOut.has(code)) {
      pageView.showWarnPopup({
        headerTitle: strings('common.tipTxt'),
        content: strings('errorMessage.QEVInitError'),
        cancelable: false,
        confirmBtnTxt: strings('common.confirmTxt'),
        confirmBtnOnPress: () => pageView.exitApp(),
      });
    }
  },
};

/** Their screens tell these failures in their own way. */
export const toldByTheScreen: ReadonlySet<number> = new Set([
  DomainType.LOCAL_MANAGER_SEND_BIND_J2_SMS,
]);

const versionIn = ({ data }: BaseException) => (typeof data === 'number' ? data : undefined);

/** The key-protection service could not be set up or reached. */
const keyServiceIsOut: ReadonlySet<unknown> = new Set([
  BaseException.QEV_ERROR,
  BaseException.DA_ERROR_CLOUD_CNT_CONNECT_HOST,
  BaseException.DA_ERROR_CURL_REQ_FAILD,
]);
