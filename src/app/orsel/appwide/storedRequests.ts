import { D1_API } from '@orsel/cloud/api/D1_API';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { isTransient } from '@orsel/cloud/rest/requestFailures';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { ApiCacheHelper } from '@orsel/foundation/database/ApiCacheHelper';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId, onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { addMissingKeyId } from '@orsel/lockfamilies/tolvin/bindReports';

type StoredRequest = Awaited<ReturnType<ApiCacheHelper['getList']>>[number];

let pendingRun: Promise<void> | undefined;
const clearPendingRun = () => {
  pendingRun = undefined;
};

/** Sends all stored requests, oldest first. Concurrent calls share one run. */
export async function submitCacheApiData(): Promise<void> {
  // A run of the previous user must not delay the next user's requests.
  onNextSignOut(clearPendingRun);
  const current = pendingRun ?? sendAll();
  pendingRun = current;
  try {
    await current;
  } finally {
    if (pendingRun === current) {
      clearPendingRun();
    }
  }
}

async function sendAll(): Promise<void> {
  const signInId = currentSignInId();
  const requests = DBUtils.getApiCacheHelper();
  for (const request of await requests.getList()) {
    const outcome = await trySend(request);
    // The remaining requests belong to the previous user.
    if (currentSignInId() !== signInId) {
      return;
    }
    if (outcome === 'waits') {
      continue;
    }
    try {
      await requests.delete(request.id);
      // Delete first: this event reloads the home screen, which sends all stored requests again.
      if (outcome === 'sent') {
        emitRefreshEvent(request);
      }
    } catch (error) {
      Log_W('A stored request remains in the queue', error);
    }
  }
}

/** Returns "waits" if the request must stay stored, and "useless" if another attempt would fail too. */
async function trySend(request: StoredRequest): Promise<'sent' | 'useless' | 'waits'> {
  const stored = tryRead('A stored request', () => ({
    params: parseJsonObject(request.paramsData ?? '{}'),
    headers: parseJsonObject(request.headers ?? '{}'),
  }));
  if (!stored) {
    return 'useless';
  }
  let params: Awaited<ReturnType<typeof addMissingKeyId>>;
  try {
    params = await addMissingKeyId(request.url, stored.params);
  } catch (error) {
    Log_W('A stored request could not be completed yet', error);
    return 'waits';
  }
  if (!params) {
    // The cloud doesn't know the phone key that the request is about.
    return 'useless';
  }
  try {
    await send(request, params, stored.headers);
    return 'sent';
  } catch (error) {
    Log_W('A stored request could not be sent', error);
    return isRejected(error) ? 'useless' : 'waits';
  }
}

/** Adds the current session ID, which isn't stored with the request. */
async function send({ url, method, resultType }: StoredRequest, params: object, headers: object) {
  const session = Config.getInstance().getSessionId();
  const [api, sessionHeader] =
    resultType === 0 ? [OrselAPI, { sessionId: session }] : [D1_API, { sid: session }];
  await api.SUBMIT_API_CACHE_REQ({
    url,
    method,
    paramsData: JSON.stringify(params),
    headers: JSON.stringify({ ...headers, ...sessionHeader }),
  });
}

function emitRefreshEvent({ refreshEventData }: StoredRequest) {
  const { EventType: event } = parseJsonObject(refreshEventData ?? '{}');
  if (event === EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE) {
    AppEventBus.emit(event);
  }
}

const isRejected = (error: unknown) => error instanceof ApiException && !isTransient(error);
