import { appWide } from '@orsel/appwide/AppWideController';
import { getBuildNumber, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { STATUS_BAR_HEIGHT } from '@orsel/foundation/screen/ScreenUtils';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import type { WebPageParams } from './WebPageParams';

type Value = string | number | boolean | undefined;
type Pairs = Readonly<Record<string, Value>>;

const session = () => Config.getInstance();

/** For free text only. IDs and numbers stay as they are, because some pages don't decode them. */
export const encodeText = (text?: string | null): string => encodeURIComponent(text ?? '');

/** Parameters that pages read from their URL. */
const queryValues = {
  sid: () => session().getSessionId(),
  appUserId: () => session().getUserId(),
  ctyCode: () => session().getCountryCode(),
  pNum: () => session().getAccount(),

  // The phone
  platform: () => session().getPlatform(),
  pf: () => session().getPlatform(),
  os: () => (isiOS() ? 'ios' : 'android'),
  phoneModel: () => encodeText(device.model),
  statusBarHeight: STATUS_BAR_HEIGHT,
  /** IDs of the phone's keys, comma-separated, with a comma at the end. */
  keyIds: () => appWide().keyIds,

  // The app
  language: getCurrentLocal,
  appId: () => settings.appId,
  secret: () => settings.appSecret,
  wxAppId: () => settings.wechatAppId,
  appName: () => encodeText(strings('common.appName')),
  appVersion: () => device.appVersion,
  appIntVersion: getBuildNumber,

  // The device. The cloud has two IDs for it: `deviceId` and `devId`.
  deviceId: ({ lockInfo }) => lockInfo?.deviceId,
  did: ({ lockInfo }) => lockInfo?.deviceId,
  devId: ({ lockInfo }) => lockInfo?.devId,
  lockSn: ({ lockInfo }) => lockInfo?.lockSn,
  sn: ({ lockInfo }) => lockInfo?.lockSn,
  name: ({ lockInfo }) => encodeText(lockInfo?.name),
  deviceModel: ({ lockInfo }) => encodeText(lockInfo?.deviceModel),
  architectureType: ({ lockInfo }) => lockInfo?.architectureType,
  bat: ({ lockInfo }) => lockInfo?.batteryValue,
  /** The user's role on the lock: 1 for its administrator. */
  isAdmin: ({ lockInfo }) => lockInfo?.appUserRole,
} satisfies Record<string, (page: WebPageParams) => Value>;

type QueryName = keyof typeof queryValues;
type WordsOf<Text> = Text extends `${infer First} ${infer Rest}` ? First | WordsOf<Rest> : Text;

/**
 * Either the name of a parameter in `queryValues`, or other parameters: an object, or a function that creates
 * it from the route parameters.
 */
export type QueryPart = QueryName | Pairs | ((page: WebPageParams) => Pairs);

/** Splits a list such as `'sid deviceId'`. An unknown name is a compile error. */
export function queryNames<Names extends string>(
  names: Names & (WordsOf<Names> extends QueryName ? unknown : never),
): QueryName[] {
  return names.split(' ') as QueryName[];
}

export function pageQuery(parts: readonly QueryPart[], page: WebPageParams): string {
  return parts
    .flatMap((part) => Object.entries(pairsOf(part, page)))
    .map(([name, value]) => `${name}=${value ?? ''}`)
    .join('&');
}

function pairsOf(part: QueryPart, page: WebPageParams): Pairs {
  if (typeof part === 'string') {
    return { [part]: queryValues[part](page) };
  }
  return typeof part === 'function' ? part(page) : part;
}
