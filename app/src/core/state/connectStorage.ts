import type { LoadedState, StorageService } from '@/data/storageService'
import { installPersistence, replaceAppState, writeAppState } from './appStore'
import { saveStatusStore } from './saveStatus'

/** Loads the saved state and from then on keeps it, the device and the other tabs in step. */
export async function connectStorage(service: StorageService): Promise<LoadedState> {
  service.subscribe((event) => {
    if (event.type === 'received') writeAppState(event.update, [], { received: true })
    if (event.type === 'status') saveStatusStore.setState(event.status, true)
  })
  const loaded = await service.loadState()
  installPersistence(service)
  replaceAppState(loaded.state)
  return loaded
}
