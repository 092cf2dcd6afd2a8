/** @jest-environment ./src/app/orsel/testing/drawing.cjs */

import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { openScreen } from '@orsel/testing/openScreen';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen } from '@testing-library/react';
import { GeneralWebViewPage } from './GeneralWebViewPage';
import { TempPasswordWebviewPage } from './temppassword/TempPasswordWebviewPage';

const simulated = simulatedWorld();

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
  'a page that does not come (%s) can be left, and then closes its screen',
  async (place, Page, page, tip, button) => {
    const { home, user } = robinAtHome(simulated.world, 'W7');
    const lockInfo = await cardFor(user, home.deviceId);
    const { press, shows, leads, steps } = openScreen(Page, { type: 9, ...page, lockInfo });
    const frame = await screen.findByTitle('Web page');
    // Nothing lies over the way back for as long as the page may take.
    await new Promise((done) => setTimeout(done, 1200));
    expect(screen.queryByRole('dialog')).toBeNull();
    await press(strings('common.backTxt'));
    await leads('goBack');
    steps.splice(0);
    expect(frame.getAttribute('src')).toContain(`/${place}/#`);
    fireEvent.load(frame);
    const text = (key: string) => (key.includes('.') ? strings(key as 'common.confirmTxt') : key);
    await shows(text(tip));
    await press(text(button));
    await leads('goBack');
  },
);
