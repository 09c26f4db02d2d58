import { expect, it } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { searchRecords } from '@/core/search'
import { deliveryNotes } from '@/data/records/deliveryNotes'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { translate as t } from '@/i18n'
import { searchKinds } from './searchKinds'

it('finds order confirmations and delivery notes by their number, and by kind and customer', async () => {
  await Promise.all([loadRecords(orderConfirmations), loadRecords(deliveryNotes)])
  const customerSnapshot = { name: 'Fjordlys Film' }
  addRecord(orderConfirmations, { id: 'order', orderConfirmationNumber: 'AB-2026-0042', customerSnapshot })
  addRecord(deliveryNotes, { id: 'note', deliveryNoteNumber: 'LS-2026-0007', customerSnapshot })
  const surroundings = { t, devices: [], deviceById: () => undefined }
  const searched = { kinds: searchKinds, locale: 'en' as const, surroundings }
  const find = async (query: string) =>
    (await searchRecords(query, searched, new AbortController().signal)).hits.map(({ result }) => result.id)
  const found = await Promise.all(['AB-2026-0042', 'LS 0007', 'delivery note fjordlys'].map(find))
  expect(found).toEqual([['order'], ['note'], ['note']])
})
