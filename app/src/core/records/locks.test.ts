import { expect, it } from 'vitest'
import { keepLocked, mergeVersions } from '@/data/changes'
import { type RecordKind, recordList } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { permitRemoval } from '@/data/records/guards/removalPermits'
import { type Invoice, invoices } from '@/data/records/invoices'
import { getAppState, installAppState } from '../state'
import * as records from '.'

interface Receipt {
  id: string
  amount: number
  isPosted?: boolean
  notes?: string
  updatedAt?: string
}

const receipts = recordList<Receipt>('receipts', {
  isLocked: ({ isPosted }, field) => !!isPosted && field !== 'notes',
})
;(recordKinds as Map<string, RecordKind>).set(receipts.key, receipts)

const post = (amount: number) => {
  const { id } = records.addRecord(receipts, { amount })
  const typed = records.inOneStep(() =>
    records.updateRecord(receipts, id, { amount: amount + 1, notes: 'x' }),
  )
  const posted = records.inOneStep(() => records.updateRecord(receipts, id, { isPosted: true }))
  return { id, typed, posted, read: () => records.getRecord(receipts, id) }
}

it('refuses an edit of what no longer changes, with all else in its step', () => {
  const { id, read } = post(5)
  const before = getAppState()
  const edit = () => {
    records.addRecord(receipts, { amount: 1 })
    records.updateRecord(receipts, id, { amount: 7 })
  }
  expect(() => records.inOneStep(edit)).toThrow('no longer changes')
  expect(() => records.removeRecord(receipts, id)).toThrow('no longer changes')
  expect(getAppState()).toBe(before)
  records.updateRecord(receipts, id, { notes: 'paid', amount: 6 })
  expect(read()).toMatchObject({ notes: 'paid', amount: 6 })
  permitRemoval(receipts.key, [id])
  records.removeRecord(receipts, id)
  expect(read()).toBeUndefined()
})

it('neither opens nor changes a closed record by undo or import', () => {
  const { id, typed, posted, read } = post(5)
  const closed = read()
  records.takeBack(posted)
  expect(read()).toBe(closed)
  records.takeBack(typed)
  expect(read()).toMatchObject({ amount: 6, isPosted: true })
  expect(read()?.notes).toBeUndefined()
  const state = getAppState()
  installAppState({ ...state, receipts: [{ id, amount: 1, isPosted: true, notes: 'imported' }] } as never)
  expect(read()).toMatchObject({ amount: 6, notes: 'imported' })
  installAppState({ ...state, receipts: [] } as never)
  expect(read()).toMatchObject({ amount: 6 })
})

it('lets the closed one of two versions stand where both were changed', () => {
  const closed: Receipt = { id: 'r', amount: 5, isPosted: true }
  const open: Receipt = { id: 'r', amount: 7, notes: 'x' }
  const merged = { ...closed, ...open }
  expect(keepLocked(receipts, merged, open, closed)).toEqual({ ...closed, notes: 'x' })
  expect(keepLocked(receipts, { ...merged, amount: 9 }, { ...closed, amount: 8 }, closed)).toEqual({
    ...closed,
    amount: 8,
    notes: 'x',
  })
  const twice = [closed, { ...closed, amount: 8 }] as const
  const meet = (mine: Receipt, theirs: Receipt, isMineStronger: boolean) =>
    mergeVersions(receipts, { common: open, mine, theirs }, { isMineStronger }).record
  expect(meet(twice[0], twice[1], true)).toEqual(meet(twice[1], twice[0], false))
})

it('lets an invoice with its number stand above one that another device has closed with other lines', () => {
  const common: Invoice = { id: 'i', status: 'draft', total: 1 }
  const waiting: Invoice = { ...common, status: 'pending', total: 2 }
  const numbered: Invoice = { ...common, status: 'finalized', total: 3, invoiceNumber: 'RE-1' }
  const meet = (mine: Invoice, theirs: Invoice) => mergeVersions(invoices, { common, mine, theirs }).record
  expect([meet(waiting, numbered), meet(numbered, waiting)]).toEqual([numbered, numbered])
})
