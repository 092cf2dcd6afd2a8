import { CONSTANT } from '../constants/CONSTANT';
import { DomainType } from '../constants/DomainType';
import { ApiException } from '../errors/ApiException';
import { BaseException } from '../errors/BaseException';
import { AppEventBus } from '../events/AppEventBus';
import { BaseController } from './BaseController';
import type { Receiver } from './Receiver';

const type = DomainType.DELETE_LOCK;

class LockController extends BaseController {
  deleteLock(to: Receiver, work: () => unknown) {
    return this.report(type, to, work, { dataOnFailure: 'what was asked' });
  }

  license(role?: number) {
    return this.buildLicenseRequest('A', 'B', role);
  }
}

const controller = LockController.getInstance();
const store = { onFinish: jest.fn(), onError: jest.fn() };

beforeEach(() => {
  jest.resetAllMocks();
});

test('reports a success once, after the caller has gone on', async () => {
  const ended = controller.deleteLock(store, () => 'data');
  expect(store.onFinish).not.toHaveBeenCalled();
  await ended;
  expect(store.onFinish).toHaveBeenCalledTimes(1);
  const [response] = store.onFinish.mock.lastCall;
  expect([response.getRequestType(), response.getData()]).toEqual([type, 'data']);
  expect(store.onError).not.toHaveBeenCalled();
});

test.each([
  [
    'thrown',
    () => {
      throw new ApiException(BaseException.ERROR_HTTP_404, 'x', 'of the cloud');
    },
  ],
  [
    'rejected',
    async () => {
      throw new ApiException('404');
    },
  ],
])('reports a %s failure once, converted', async (_, work) => {
  await controller.deleteLock(store, work);
  expect(store.onError).toHaveBeenCalledTimes(1);
  expect(store.onError.mock.lastCall[0]).toMatchObject({
    requestType: type,
    code: 404,
    data: 'what was asked',
  });
  expect(store.onFinish).not.toHaveBeenCalled();
});

test('a store that fails on its result does not get another', async () => {
  const loud = jest.spyOn(console, 'error').mockImplementation();
  store.onFinish.mockImplementation(() => {
    throw new Error('in the store');
  });
  await controller.deleteLock(store, () => 1);
  expect(store.onError).not.toHaveBeenCalled();
  expect(loud).toHaveBeenCalled();
});

test('reports on the bus under the names of the caller', async () => {
  const heard: string[] = [];
  AppEventBus.addListener('PageFinish', () => heard.push('finish'));
  AppEventBus.addListener('PageError', () => heard.push('error'));
  await controller.deleteLock(['PageFinish', 'PageError'], () => 1);
  await controller.deleteLock(['PageFinish', 'PageError'], () => Promise.reject());
  expect(heard).toEqual(['finish', 'error']);
});

test('works for nobody too', async () => {
  const work = jest.fn(() => Promise.reject(new Error('unheard')));
  await expect(controller.deleteLock(null, work)).resolves.toBeUndefined();
  expect(work).toHaveBeenCalledTimes(1);
});

test('each controller has one instance until it is dropped', () => {
  class OtherController extends BaseController {}
  expect(LockController.getInstance()).toBe(controller);
  expect(OtherController.getInstance()).toBeInstanceOf(OtherController);
  LockController.setInstanceNull();
  expect(LockController.getInstance()).not.toBe(controller);
});

test('asks for a licence in the words of the key service', () => {
  const { MASTER, MANAGER, NORMAL } = CONSTANT.DEVICE_ROLE;
  expect(controller.license()).toBe(
    '{"id":1,"authKeyLabel":"A","parentLicToken":"","option":0,"toUserKeyLabel":"B","flag":0,' +
      '"limitStartTime":0,"limitEndTime":0,"limitSpanTime":0,"limitCounter":0,"limitOtherPloy":31}',
  );
  const options = [MASTER, MANAGER, NORMAL, 7].map((role) => JSON.parse(controller.license(role)));
  expect(options.map(({ option }) => option)).toEqual([0, 1, 2, 0]);
});
