import { expect, test } from 'vitest'
import { createStorageService } from '@/data/storageService'

test('an edit is kept within the call that asks whether the page may close', async () => {
  const service = createStorageService()
  const { state } = await service.loadState()
  service.scheduleAutosave({ ...state, contacts: [{ id: 'a', name: 'Typed' }] })
  window.dispatchEvent(new Event('beforeunload'))
  expect(JSON.stringify({ ...localStorage })).toContain('Typed')
  await service.dispose()
})
