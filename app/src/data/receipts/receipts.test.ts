import { beforeEach, expect, it, vi } from 'vitest'
import { writePrivateFile } from '@/shared/services/privateFiles'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { hashBlobSha256, keepReceipt, readReceipt } from './services/receiptFiles'

const cloud = vi.hoisted(() => ({ files: new Map<string, Blob>() }))
vi.mock('./services/cloudReceipts', () => ({
  findCloudReceipt: async (path: string) => cloud.files.get(path) ?? null,
}))

beforeEach(() => {
  cloud.files.clear()
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
})

it('keeps a receipt as what its content is, and finds the same file again', async () => {
  const bill = new File(['%PDF-1.7 bill'], 'holiday.html', { type: 'text/html' })
  const kept = await keepReceipt(bill, 'taxi')
  expect(kept).toEqual({
    attachmentUrl: '{OPFS}:receipts/taxi.pdf',
    attachmentMimeType: 'application/pdf',
    attachmentBytes: bill.size,
    attachmentSha256: await hashBlobSha256(new Blob(['%PDF-1.7 bill'])),
  })
  expect((await readReceipt(kept))?.type).toBe('application/pdf')
  expect((await keepReceipt(new Blob(['<?xml version="1.0"?>']), 'x')).attachmentUrl).toMatch(/x\.xml$/)
})

it.each([
  ['<html><script>', 'type'],
  ['PK\x03\x04 archive', 'type'],
  ['', 'empty'],
])('refuses %j', async (content, reason) => {
  await expect(keepReceipt(new File([content], 'receipt.pdf'), 'x')).rejects.toMatchObject({ reason })
})

it('fetches the receipt that another device has put in the place of this one', async () => {
  const before = await keepReceipt(new Blob(['%PDF old']), 'taxi')
  const replaced = { ...before, attachmentBytes: 9 }
  expect(await (await readReceipt(replaced))?.text()).toBe('%PDF old') // offline the older one is better than none
  cloud.files.set('receipts/taxi.pdf', new Blob(['%PDF newer']))
  expect(await (await readReceipt({ ...before, attachmentBytes: 10 }))?.text()).toBe('%PDF newer')
  expect(await (await readReceipt({ ...before, attachmentBytes: 10 }))?.text()).toBe('%PDF newer')
})

it('opens nothing but receipts', async () => {
  await writePrivateFile('documents/secret.pdf', new Blob(['%PDF secret']))
  for (const attachmentUrl of [
    '{OPFS}:documents/secret.pdf',
    '{OPFS}:receipts/../documents/secret.pdf',
    '{OPFS}:receipts/a/b.pdf',
    'https://example.org/a.pdf',
  ])
    expect(await readReceipt({ attachmentUrl })).toBeNull()
})
