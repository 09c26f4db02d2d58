import { storageFactory } from 'opfs-mock'
import { beforeEach, expect, it, vi } from 'vitest'
import { type RecordKind, recordList } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { createStorageService } from '@/data/storageService'
import { writePrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { connectStorage, getAppState, installAppState } from '../state'
import * as records from '.'

interface Bill {
  id: string
  amount: number
  /** Given when it is posted for good. */
  number?: string
  isPosted?: boolean
  notes?: string
  updatedAt?: string
}

const bills = recordList<Bill>('bills', {
  isLong: true,
  isLocked: ({ isPosted }, field) => !!isPosted && field !== 'notes',
  mayReopen: (closed, edited) => !closed.number && !edited.isPosted,
  guard: {
    concerns: 'removals',
    restore: async (_, readStored) => ((await readStored()) as Bill[]).filter(({ isPosted }) => isPosted),
  },
})
;(recordKinds as Map<string, RecordKind>).set(bills.key, bills)

beforeEach(async () => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  for (const level of ['warn', 'info'] as const) vi.spyOn(console, level).mockReturnValue()
})

async function open() {
  const service = createStorageService()
  await connectStorage(service)
  return service
}

const amounts = () => records.getLoaded(bills).map(({ id, amount }) => `${id} ${amount}`)

it('keeps a closed record through undo, import, restore and a save that knows nothing of it', async () => {
  const first = await open()
  const { id } = records.addRecord(bills, { id: 'a', amount: 5 })
  records.addRecord(bills, { id: 'b', amount: 1 })
  const older = await (await first.exportBackup(getAppState())).text()
  await records.loadRecords(bills)
  records.updateRecord(bills, id, { amount: 6 })
  const posted = records.inOneStep(() => records.updateRecord(bills, id, { isPosted: true, number: 'R1' }))
  records.updateRecord(bills, 'b', { amount: 2 })
  records.addRecord(bills, { id: 'c', amount: 3 })
  await first.dispose()

  const service = await open()
  expect(() => records.getRecord(bills, id)).toThrow('loadRecords')
  expect(() => installAppState({ ...getAppState(), bills: [] } as never)).toThrow('loadRecords')
  await records.loadRecords(bills)
  expect(() => records.updateRecord(bills, id, { amount: 7 })).toThrow('no longer changes')
  records.takeBack(posted)

  // As from another device that goes on with the older copy.
  const later = older.replaceAll(/"(updatedAt|createdAt)": "[^"]+"/g, `"$1": "${new Date().toISOString()}"`)
  const { state } = await service.importBackup(later, await records.loadWholeState())
  installAppState(state)
  expect(amounts().sort()).toEqual(['a 6', 'b 1', 'c 3'])

  await writePrivateFile(`${storageNames.folders.backups}/rigsheet-backup.json`, new Blob([older]))
  const restored = await service.restoreFromBackup('opfs:latest')
  expect(restored.warnings).toEqual([])
  installAppState(restored.state)
  expect(amounts().sort()).toEqual(['a 6', 'b 1', 'c 3'])

  const before = records.getRecord(bills, id)
  service.scheduleAutosave(getAppState(), [{ key: bills.key, id, before }])
  await service.dispose()
  const last = await open()
  await records.loadRecords(bills)
  expect(amounts().sort()).toEqual(['a 6', 'b 1', 'c 3'])
  expect(records.getRecord(bills, id)).toMatchObject({ number: 'R1', isPosted: true })
  await last.dispose()
})

it('opens a closed record again where its kind allows that, by an edit and by undo, but never by an older copy', async () => {
  const service = await open()
  await records.loadRecords(bills)
  const add = (number?: string) => records.addRecord(bills, { amount: 5, number }).id
  const free = add()
  const numbered = add('R2')
  const close = (id: string) => records.inOneStep(() => records.updateRecord(bills, id, { isPosted: true }))
  const isPosted = (id: string) => !!records.getRecord(bills, id)?.isPosted
  const draft = await records.loadWholeState().then((read) => read())

  const steps = [free, numbered].map(close)
  installAppState(draft)
  expect([free, numbered].map(isPosted)).toEqual([true, true])
  for (const step of steps) records.takeBack(step)
  expect([free, numbered].map(isPosted)).toEqual([false, true])
  close(free)
  records.updateRecord(bills, free, { isPosted: false, amount: 6 })
  expect(records.getRecord(bills, free)).toMatchObject({ isPosted: false, amount: 6 })
  expect(() => records.updateRecord(bills, numbered, { isPosted: false })).toThrow('no longer changes')
  await service.dispose()
})
