import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { settings } from '@orsel/foundation/settings';
import { setLanguage } from '@orsel/i18n/strings';
import { simulatedWorld } from '@simulator/testing';
import { releaseNotesOf, startUpgrade } from './appUpgrade';

const upgrade: AppUpgrade = {
  type: 0,
  innerVersion: 2,
  version: '2.0.0',
  ctime: 0,
  size: 0,
  url: 'https://media.quillmarsh.test/two.apk',
  desc: 'plain',
  descV2: '',
};

test.each([
  ['', 'plain'],
  ['{"en":"English"}', 'English'],
  ['{"zhCN":"中文"}', 'plain'],
  ['null', 'plain'],
  ['{"en":', 'plain'],
])('reads the release notes %p as %p', (descV2, shown) => {
  setLanguage('en');
  expect(releaseNotesOf({ ...upgrade, descV2 })).toBe(shown);
});

describe('on a phone', () => {
  const simulated = simulatedWorld();

  test("opens the app store if it doesn't allow apps to update themselves", async () => {
    const url = 'https://store.test/app';
    jest.replaceProperty(settings, 'androidStoreUrl', url);
    startUpgrade(upgrade);
    expect(await simulated.world.events.next('link')).toMatchObject({ url });
  });

  test('restarts only the latest download when the phone requests it', async () => {
    const { events, phone } = simulated.world;
    const download = (name: string) => startUpgrade({ ...upgrade, url: `https://a.test/${name}` });
    const waitForDownload = (name: string) =>
      events.next('link', ({ title }) => title.endsWith(name));
    download('old');
    download('new');
    await waitForDownload('new');
    phone.emit('UpgradeModule', 'RE_DOWNLOAD');
    await waitForDownload('new');
    download('last');
    await waitForDownload('last');
    expect(events.all('link').map(({ title }) => title.split('/').pop())).toEqual([
      'old',
      'new',
      'new',
      'last',
    ]);
  });
});
