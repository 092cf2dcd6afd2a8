/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import { strings } from '@orsel/i18n/strings';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import * as links from '@platform/openUrl';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { GeneralWebViewPage } from './GeneralWebViewPage';
import { TempPasswordWebviewPage } from './older/TempPasswordWebviewPage';
import { WxPayWebViewPage } from './WxPayWebViewPage';

const simulated = simulatedWorld();

// Values of `type` (`WEB_VIEW_TYPE`): 5 = a lock's settings, 9 = temporary passwords, 12 = payment.

test.each([
  [
    'lockSet',
    GeneralWebViewPage,
    { type: 5 },
    'baseWebViewPage.loadFailedTip',
    'common.confirmTxt',
  ],
  ['tempPwd', TempPasswordWebviewPage, {}, '页面加载失败，请稍后再试', '确定'],
] as const)(
  'lets the user leave while the page is loading, and shows an error if loading fails (%s)',
  async (path, Screen, params, tip, button) => {
    const { generalLock, user } = createLockOwner(simulated.world, 'W7');
    const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
    const { press, waitForText, expectNavigation, navigationCalls } = openScreen(Screen, {
      type: 9,
      ...params,
      lockInfo,
    });
    const frame = await screen.findByTitle('Web page');
    // The loading indicator must not cover the back button.
    await new Promise((resolve) => setTimeout(resolve, 1200));
    expect(screen.queryByRole('dialog')).toBeNull();
    await press(strings('common.backTxt'));
    await expectNavigation('goBack');
    navigationCalls.splice(0);
    expect(frame.getAttribute('src')).toContain(`/${path}/#`);
    // In tests, the frame stays empty, so its "load" event means that loading has failed.
    fireEvent.load(frame);
    // `TempPasswordWebviewPage` has fixed texts instead of text keys.
    const text = (key: string) => (key.includes('.') ? strings(key as 'common.confirmTxt') : key);
    await waitForText(text(tip));
    await press(text(button));
    await expectNavigation('goBack');
  },
);

test("loads the page again after the phone has left a lock's hotspot", async () => {
  const { generalLock, user } = createLockOwner(simulated.world, 'W7');
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const channel = PeripheralBleService.getInstance();
  // `closeLinkSoon` waits before it disconnects, so the phone is still connected to the lock's hotspot when the
  // page opens.
  channel.tcpSocketConnect();
  channel.closeLinkSoon();
  const { waitForText } = openScreen(GeneralWebViewPage, { type: 5, lockInfo });
  const firstFrame = await screen.findByTitle('Web page');
  // The frame is empty, so this event means that loading has failed. The app then loads the page again.
  fireEvent.load(firstFrame);
  await waitFor(() => expect(screen.queryByTitle('Web page')).toBeNull());
  // A second failure is shown, because the phone has left the hotspot.
  fireEvent.load(await screen.findByTitle('Web page'));
  await waitForText(strings('baseWebViewPage.loadFailedTip'));
});

test('shows an error and closes if no payment app is installed', async () => {
  jest.spyOn(links, 'openUrl').mockRejectedValue(new Error('No such app'));
  const { waitForText, press, expectNavigation } = openScreen(WxPayWebViewPage, {
    type: 12,
    url: 'https://pay.example/',
  });
  const frame = await screen.findByTitle<HTMLIFrameElement>('Web page');
  const data = { webView: { kind: 'open', url: 'weixin://pay' } };
  fireEvent(window, new MessageEvent('message', { source: frame.contentWindow, data }));
  await waitForText(strings('baseWebViewPage.noPaymentAppTip'));
  await press(strings('common.confirmTxt'));
  await expectNavigation('goBack');
});
