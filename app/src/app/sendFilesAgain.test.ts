import { expect, it, vi } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { contacts } from '@/data/records/contacts'
import { damageReports } from '@/data/records/damageReports'
import { invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import { writePrivateFile } from '@/shared/services/privateFiles'
import { inMemoryStorage } from '../../test/privateFileSystem'
import { sendFilesAgain } from './sendFilesAgain'

it('sends what the cloud lacks of the files that records name, and this device has', async () => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  const cloud = 'https://cloud.test/storage/v1/object/public'
  for (const path of [
    'images/face.webp',
    'images/lens.webp',
    'damage-reports/r1/crack.jpg',
    'invoices/i1.pdf',
  ])
    await writePrivateFile(path, new Blob([path]))
  addRecord(contacts, { id: 'ida', photoUrl: `${cloud}/contact-pictures/me/face.webp` } as never)
  addRecord(contacts, { id: 'bo', photoUrl: `${cloud}/contact-pictures/me/elsewhere.webp` } as never)
  addRecord(ownedGear, { id: 'lens', photo_url: `${cloud}/gear-pictures/me/lens/lens.webp` } as never)
  addRecord(damageReports, { id: 'r1', photos: ['{OPFS}:damage-reports/r1/crack.jpg'] } as never)
  await loadRecords(invoices)
  addRecord(invoices, { id: 'i1', pdfFileId: '{OPFS}:invoices/i1.pdf' } as never)

  const sent: string[] = []
  const client = {
    rpc: () => ({
      throwOnError: async () => ({ data: [{ bucket: 'gear-pictures', name: 'me/lens/lens.webp' }] }),
    }),
    storage: {
      from: (bucket: string) => ({
        upload: async (name: string, file: Blob) => {
          sent.push(`${bucket}/${name} ${file.type}`)
          return { error: null }
        },
      }),
    },
  }
  await sendFilesAgain(client as never, 'me')
  expect(sent.sort()).toEqual([
    'contact-pictures/me/face.webp image/webp',
    'damage-report-photos/me/r1/crack.jpg image/jpeg',
    'invoice-papers/me/i1.pdf application/pdf',
  ])
})
