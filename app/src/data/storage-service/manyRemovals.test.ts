import { expect, test, vi } from 'vitest'
import { createStorageService } from '@/data/storageService'

const mark = (number: number) => ({ id: `expenses ${number}` })
const key = 'deletedHere'

test('of many removals only those of stored records reach the database', async () => {
  const service = createStorageService()
  const { state } = await service.loadState()
  service.scheduleAutosave(state, [{ key, id: mark(7).id, after: mark(7) }])
  await service.saveNow(state)
  expect(await service.readLongList(key)).toEqual([mark(7)])

  const removed = vi.spyOn(IDBObjectStore.prototype, 'delete')
  const marks = Array.from({ length: 100 }, (_, number) => mark(number))
  service.scheduleAutosave(
    state,
    marks.map((before) => ({ key, id: before.id, before })),
  )
  await service.saveNow(state)
  expect(removed.mock.calls).toEqual([[[key, mark(7).id]]])
  removed.mockRestore()
  expect(await service.readLongList(key)).toEqual([])
  await service.dispose()
})
