import { storageFactory } from 'opfs-mock'
import { expect, it, vi } from 'vitest'
import { addRecord, removeRecord } from '@/core/records'
import { type Contract, contracts } from '@/data/records/contracts'
import { imageStorageService } from '@/shared/services/imageStorageService'
import startContracts from './onStart'

vi.mock(import('@/data/auth'), async (original) => ({
  ...(await original()),
  isMine: (uid: string | null | undefined) => uid === 'ivo',
}))

it('deletes the scan of a contract that somebody else has written once it may no longer be read', async () => {
  vi.stubGlobal('navigator', { storage: await storageFactory() })
  startContracts()
  const [own, read] = ['ivo', 'mira'].map((creatorUid) => ({ id: creatorUid, creatorUid }))
  for (const { id, creatorUid } of [own, read] as Contract[]) {
    const name = `analog-${id}.pdf`
    await imageStorageService.saveImageFromBuffer(name, new ArrayBuffer(1))
    const analogFile = `https://cloud/contract-uploads/${creatorUid}/${id}/${name}`
    addRecord(contracts, { id, creatorUid, analogFile } as Contract)
  }
  for (const id of ['ivo', 'mira']) removeRecord(contracts, id)
  const isHere = async (id: string) =>
    !!(await imageStorageService.getImageFile(`{OPFS}:images/analog-${id}.pdf`))
  await vi.waitFor(async () => expect(await isHere('mira')).toBe(false), 4000)
  expect(await isHere('ivo')).toBe(true)
})
