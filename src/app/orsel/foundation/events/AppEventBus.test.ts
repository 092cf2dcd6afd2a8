import { EventType } from '../constants/EventType';
import { AppEventBus } from './AppEventBus';

const event = EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME;

test('a failing listener stops nobody, and one taken off meanwhile hears nothing', () => {
  const loud = jest.spyOn(console, 'error').mockImplementation();
  const heard: string[] = [];
  AppEventBus.addListener(event, () => {
    endOther();
    throw new Error('in a listener');
  });
  const endOther = AppEventBus.addListener(event, () => heard.push('closed'));
  AppEventBus.addListener(event, (name) => heard.push(name));

  AppEventBus.emit(event, 'first');
  AppEventBus.emit(event, 'second');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DELETE_DEVICE);

  expect(heard).toEqual(['first', 'second']);
  expect(loud).toHaveBeenCalledTimes(2);
});
