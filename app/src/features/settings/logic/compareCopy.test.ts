import { expect, it } from 'vitest'
import { findKind } from '@/data/sync'
import { translate } from '@/i18n'
import { compareCopy } from './compareCopy'

it('names what only the copy of a closed invoice has, with all that one needs to enter it again', () => {
  const crane = { id: 'a', description: 'Crane', quantity: 1, unitPrice: 170, lineNet: 170 }
  const dolly = { id: 'b', description: 'Offline dolly', quantity: 2, unitPrice: 30, lineNet: 60 }
  const current = {
    id: 'i',
    status: 'finalized',
    finalizedAt: '2026-12-30',
    lineItems: [crane],
    total: 202.3,
  }
  const copy = { id: 'i', status: 'draft', lineItems: [crane, dolly], total: 273.7, dueDate: '2027-01-13' }
  const kind = findKind('invoices')
  expect(kind && compareCopy(translate, { kind, copy, current })).toEqual([
    {
      key: 'lineItems/b',
      title: 'Offline dolly',
      inCopy: expect.stringMatching(/quantity 2, price 30/),
      now: null,
    },
    { key: 'dueDate', title: 'Due on', inCopy: '13.1.2027', now: null },
  ])
})

it('leaves out what a quote got as it was sent, such as the link by which customers open it', () => {
  const draft = { id: 'q', status: 'draft', poNumber: 'HF-3', validUntil: '2027-01-15' }
  const sent = {
    quoteNumber: 'ANG-2027-0001',
    quoteNumberYear: 2027,
    publicToken: 'K7ZE',
    sentPaper: '{OPFS}:q',
  }
  const kind = findKind('customerQuotes')
  const lines =
    kind &&
    compareCopy(translate, {
      kind,
      copy: draft,
      current: { ...draft, ...sent, poNumber: '', status: 'sent' },
    })
  expect(lines).toEqual([{ key: 'poNumber', title: expect.any(String), inCopy: 'HF-3', now: null }])
})
