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
  'a page that does not come (%s) closes its screen, and the opener hears of it',
  async (place, Page, page, tip, button) => {
    const { home, user } = robinAtHome(simulated.world, 'W7');
    const lockInfo = await cardFor(user, home.deviceId);
    const reloadData = jest.fn();
    const { press, shows, leads, close } = openScreen(Page, {
      type: 9,
      ...page,
      lockInfo,
      reloadData,
    });
    const frame = await screen.findByTitle('Web page');
    expect(frame.getAttribute('src')).toContain(`/${place}/#`);
    fireEvent.load(frame);
    const text = (key: string) => (key.includes('.') ? strings(key as 'common.confirmTxt') : key);
    await shows(text(tip));
    await press(text(button));
    await leads('goBack');
    close();
    expect(reloadData).toHaveBeenCalledTimes(1);
  },
);
