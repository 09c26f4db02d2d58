import { expect, it } from 'vitest'
import { receiptReference } from '@/data/receipts/receiptPaths'
import { storageNames } from '@/shared/services/storageNames'
import { appStore } from '../state'
import { addressOfFile } from './addressOfFile'

it('leads to whatever names a file', async () => {
  const { state, longLists } = appStore.getState()
  const attachment = { url: receiptReference('rent', 'pdf') }
  const financials = { defaultEmailAttachments: [{ id: 'terms', name: 'Terms', blobKey: 'terms.pdf' }] }
  appStore.setState({
    state: {
      ...state,
      recurringExpenses: [{ id: 'office', templateSeed: { attachment } }],
      preferences: { financials },
    } as never,
    longLists: {
      ...longLists,
      expenses: [{ id: 'taxi', attachmentUrl: receiptReference('taxi', 'jpg') }],
      bankTransactionAttachments: [
        { id: 'a', txId: 'old', blobKey: 'fee.pdf', deletedAt: '2026-12-24' },
        { id: 'b', txId: 'fee', blobKey: 'fee.pdf', deletedAt: null },
      ],
      cashBookEntries: [{ id: 'stamps', attachmentBlobKey: 'stamps.png' }],
    } as never,
  })
  const names = ['taxi.jpg', 'fee.pdf', 'stamps.png', 'rent.pdf', 'terms.pdf', 'gone.pdf']
  const addresses = names.map((name) => addressOfFile(`${storageNames.folders.receipts}/${name}`))
  expect(await Promise.all(addresses)).toEqual([
    '/accounting/expenses/taxi',
    '/accounting/banking?focus=payment:fee',
    '/accounting/kassenbuch?focus=cash:stamps',
    '/settings/accounting/recurring-expenses',
    '/settings/accounting/mail',
    null,
  ])
})
