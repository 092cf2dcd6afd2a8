import { EventType } from '../constants/EventType';
import { AppEventBus } from './AppEventBus';

const event = EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME;

test('continues after a listener throws, and skips a listener removed during the event', () => {
  const consoleError = jest.spyOn(console, 'error').mockImplementation();
  const received: string[] = [];
  AppEventBus.addListener(event, () => {
    removeSecond();
    throw new Error('in a listener');
  });
  const removeSecond = AppEventBus.addListener(event, () => received.push('closed'));
  AppEventBus.addListener(event, (name) => received.push(name));

  AppEventBus.emit(event, 'first');
  AppEventBus.emit(event, 'second');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DELETE_DEVICE);

  expect(received).toEqual(['first', 'second']);
  expect(consoleError).toHaveBeenCalledTimes(2);
});
