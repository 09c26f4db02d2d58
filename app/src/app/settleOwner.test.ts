import 'fake-indexeddb/auto'
import { expect, it } from 'vitest'
import { createInvoice } from '@/core/invoices'
import { createQuote } from '@/core/quotes'
import { addRecord } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { contacts } from '@/data/records/contacts'
import { settleOwner } from './settleOwner'

// Whoever has signed out again before the server answers leaves what would have been asked about.
const settle = () =>
  settleOwner({ uid: 'ida', server: { countRows: async () => 5 }, signOut: async () => {} })

it('takes drafts that a page has just opened for nobody’s work', async () => {
  replaceAppState(createEmptyState())
  await createInvoice(null)
  await createQuote(null)
  expect(await settle()).toBe('own')
  addRecord(contacts, { id: 'kim', name: 'Kim' })
  expect(await settle()).toBe('left')
})
