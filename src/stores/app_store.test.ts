import { expect, test } from 'vitest';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { StorageService } from '../platform/storage_service';
import { removedAtLogout } from '../platform/stored_keys';
import { AppStore } from './app_store';

test('after a logout the next person meets the app as after a restart', async () => {
  const storage = await StorageService.open(new MemoryDisk());
  const app = new AppStore(storage);
  app.saveIsFirst();
  app.saveIsFirstUse();
  app.saveEnableNotification(true);
  app.saveVOBMaxGear(20);
  app.saveIsFirstClickModeByFasiagun();

  void storage.removeKey(...removedAtLogout);
  app.forgetPerson();
  const restarted = new AppStore(storage);
  expect([app.isFirst.value, restarted.isFirst.value]).toEqual([false, true]); // The next start asks who they are.
  app.isFirst.value = true;
  const values = (store: AppStore) => Object.values(store).map((field) => (field as { value?: unknown }).value);
  expect(values(app)).toEqual(values(restarted));
});
