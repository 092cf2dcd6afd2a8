import { CONSTANT } from '../constants/CONSTANT';
import { DomainType } from '../constants/DomainType';
import { EventType } from '../constants/EventType';
import { ApiException } from '../errors/ApiException';
import { BaseException } from '../errors/BaseException';
import { AppEventBus } from '../events/AppEventBus';
import { runSignOutCallbacks } from '../session/signOutCallbacks';
import { BaseController } from './BaseController';
import { queued } from './queued';

const type = DomainType.DELETE_LOCK;

class LockController extends BaseController {
  deleteLock(work: () => string | Promise<string>) {
    return this.run(type, work);
  }

  renameLock(work: () => Promise<string>) {
    return this.runAndEmit(type, EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, work);
  }

  @queued()
  setName(name: string) {
    return this.run(type, () => this.cloud(name));
  }

  cloud = (name: string): string | Promise<string> => name;

  createLicenseRequest(role?: number) {
    return this.buildLicenseRequest('A', 'B', role);
  }
}

const controller = LockController.getInstance();

test('resolves with the data of an operation', async () => {
  await expect(controller.deleteLock(() => 'data')).resolves.toEqual({ data: 'data' });
});

test.each([
  [
    'thrown',
    () => {
      throw new ApiException(BaseException.ERROR_HTTP_404, 'x', 'of the cloud');
    },
  ],
  ['rejected', () => Promise.reject(new ApiException('404', 'x', 'of the cloud'))],
])('returns a %s error as a failure, with the ID of the operation', async (_, work) => {
  const { failure } = await controller.deleteLock(work);
  expect(failure).toMatchObject({ requestType: type, code: 404, data: 'of the cloud' });
});

test('emits the event even if the operation fails, and before the caller gets the outcome', async () => {
  const notified: string[] = [];
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, () => notified.push('others'));
  const { failure } = await controller.renameLock(() => Promise.reject(new Error('lost')));
  notified.push('the user');
  expect([failure, notified]).toEqual([expect.anything(), ['others', 'the user']]);
});

describe('queued operations', () => {
  let sent: string[] = [];
  /** `respondTo[0]()` ends the first request. */
  let respondTo: (() => void)[] = [];
  beforeEach(() => {
    sent = [];
    respondTo = [];
    controller.cloud = (name) => {
      sent.push(name);
      return new Promise((resolve) => respondTo.push(() => resolve(name)));
    };
  });

  test('run one at a time, and identical ones only once', async () => {
    const [alpha, beta, again] = ['Alpha', 'Beta', 'Beta'].map((name) => controller.setName(name));
    expect(sent).toEqual(['Alpha']);
    respondTo[0]?.();
    await alpha;
    await new Promise(setImmediate);
    expect(sent).toEqual(['Alpha', 'Beta']);
    respondTo[1]?.();
    expect([await beta, await again]).toEqual([{ data: 'Beta' }, { data: 'Beta' }]);
    expect(sent).toHaveLength(2);
  });

  test('are not sent if the previous one fails after more than a minute', async () => {
    controller.cloud = (name) => {
      sent.push(name);
      return new Promise((_, reject) => respondTo.push(() => reject(new Error('No network'))));
    };
    controller.setName('Alpha');
    const beta = controller.setName('Beta');
    const later = Date.now() + 3_600_000;
    jest.spyOn(Date, 'now').mockReturnValue(later);
    respondTo[0]?.();
    expect(await beta).toEqual({ failure: expect.anything() });
    expect(sent).toEqual(['Alpha']);
  });

  test("are cancelled at sign-out, and don't delay the operations of the next user", async () => {
    controller.setName('Alpha');
    const beta = controller.setName('Beta');
    runSignOutCallbacks();
    controller.setName('Alpha');
    respondTo[0]?.();
    expect(await beta).toEqual({ failure: expect.anything() });
    expect(sent).toEqual(['Alpha', 'Alpha']);
    respondTo[1]?.();
  });
});

test('has one instance per controller until it is reset', () => {
  class OtherController extends BaseController {}
  expect(LockController.getInstance()).toBe(controller);
  expect(OtherController.getInstance()).toBeInstanceOf(OtherController);
  LockController.setInstanceNull();
  expect(LockController.getInstance()).not.toBe(controller);
});

test('creates the license request for the key service', () => {
  const { MASTER, MANAGER, NORMAL } = CONSTANT.DEVICE_ROLE;
  expect(controller.createLicenseRequest()).toBe(
    '{"id":1,"authKeyLabel":"A","parentLicToken":"","option":0,"toUserKeyLabel":"B","flag":0,' +
      '"limitStartTime":0,"limitEndTime":0,"limitSpanTime":0,"limitCounter":0,"limitOtherPloy":31}',
  );
  const options = [MASTER, MANAGER, NORMAL, 7].map((role) =>
    JSON.parse(controller.createLicenseRequest(role)),
  );
  expect(options.map(({ option }) => option)).toEqual([0, 1, 2, 0]);
});
