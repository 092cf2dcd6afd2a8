import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { sampleDevices } from './devices';
import { appInfo, documents } from './documents';
import { captureRecords, operateRecords, warningRecords } from './generalLockRecords';
import { sampleMessages } from './messages';
import { sampleThemes } from './themes';
import { d1UnlockRecords, unlockRecords } from './unlockRecords';

const now = Date.now();
const rows = sampleDevices(now);

test('provides every file and document that the sample data refers to', () => {
  const sampleData = JSON.stringify([
    appInfo,
    [...documents.values()],
    rows,
    operateRecords('id', now),
    captureRecords('id', now),
    warningRecords('id', now),
    unlockRecords(now),
    d1UnlockRecords(now),
    sampleMessages(now),
    sampleThemes.map(({ themeDesc }) => JSON.parse(themeDesc)),
  ]);
  const urls = new Set(sampleData.match(new RegExp(`${settings.publicStorageUrl}[^"]*`, 'g')));
  const missingUrls = [...urls].filter((url) => {
    const file = url.slice(settings.publicStorageUrl.length);
    return !documents.has(url) && !existsSync(join(__dirname, '../media', file));
  });
  expect(missingUrls).toEqual([]);
});

test('gives each device unique IDs', () => {
  for (const id of ['sn', 'devId', 'deviceId'] as const) {
    expect(new Set(rows.map((row) => row[id])).size).toBe(rows.length);
  }
});
