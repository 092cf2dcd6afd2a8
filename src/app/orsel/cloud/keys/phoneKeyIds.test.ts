import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { clearKeyIds, getKeyIds, lastKeyIds } from './phoneKeyIds';

const simulated = simulatedWorld();
afterEach(clearCache);

test('fetches the IDs of both phone keys once, and again after a failure', async () => {
  const { world } = simulated;
  const account = world.account('13800000001', { key: 'here', ownKey: true });
  Config.getInstance().setUserInfo(world.signIn(account));
  const idOf = (type: number) =>
    account.certificates.find(({ connectType }) => connectType === type)?.keyId;
  // The keys in the key service (1) and in the phone's own key store (0).
  const bothIds = `${idOf(1)},${idOf(0)},`;

  faults(world).set('GET_CERT_INFO', { status: 500 });
  expect(await getKeyIds()).toBe('');
  faults(world).clear();
  // Reading the first key, which is in the key service, fails once.
  jest.spyOn(PeripheralBleModule, 'getCertId').mockRejectedValueOnce(new Error('busy'));
  expect(await getKeyIds()).toBe(`${idOf(0)},`);
  expect(await getKeyIds()).toBe(bothIds);
  // The IDs are cached now, so the fault has no effect.
  faults(world).set('GET_CERT_INFO', { status: 500 });
  expect([await getKeyIds(), lastKeyIds()]).toEqual([bothIds, bothIds]);
  // After a restart of the app, they come from the storage.
  clearKeyIds();
  expect(await getKeyIds()).toBe(bothIds);
});
