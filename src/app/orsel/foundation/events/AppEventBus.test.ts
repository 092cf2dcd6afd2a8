import { AppEventBus } from './AppEventBus';

test('a failing listener stops nobody, and one taken off meanwhile hears nothing', () => {
  const loud = jest.spyOn(console, 'error').mockImplementation();
  const heard: string[] = [];
  const closed = () => heard.push('closed');
  AppEventBus.addListener('event', () => {
    AppEventBus.removeListener('event', closed);
    throw new Error('in a listener');
  });
  AppEventBus.addListener('event', closed);
  AppEventBus.addListener('event', (payload: string) => heard.push(payload));

  AppEventBus.emit('event', 'first');
  AppEventBus.emit('event', 'second');
  AppEventBus.emit('unheard');

  expect(heard).toEqual(['first', 'second']);
  expect(loud).toHaveBeenCalledTimes(2);
});
