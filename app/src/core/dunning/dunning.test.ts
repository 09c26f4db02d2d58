import { beforeEach, expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { listOverdue } from '@/data/dunning'
import { type Invoice, invoices } from '@/data/records/invoices'
import { patchProfile } from '../companies'
import { berlinDay } from '../invoices'
import { addRecord, getRecord, loadRecords, updateRecord } from '../records'
import { replaceAppState } from '../state'
import {
  addExternal,
  countDueNow,
  editExternal,
  financialsOf,
  getDunned,
  payExternal,
  withdrawLetter,
  writeLetter,
} from '.'

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await loadRecords(invoices)
  patchProfile({ financials: { basiszinssatzCurrent: 1.27 } })
})

const late = { dueDate: '2026-01-31', invoiceNumber: 'RE-2026-0001' }
const addLate = () =>
  addRecord(invoices, { ...late, status: 'sent', total: 100, customerSnapshot: { name: 'Fjordlys' } })

it('writes each letter once, whoever presses when, and none after the money came', async () => {
  const { id } = addLate()
  const pressed = await Promise.all([writeLetter(id, { stage: 1 }), writeLetter(id, { stage: 1 })])
  expect(pressed.filter(Boolean)).toHaveLength(1)
  expect(getRecord(invoices, id)).toMatchObject({ dunningStage: 2, verzugspauschaleClaimed: true })
  expect(getRecord(invoices, id)?.mahnungen).toHaveLength(1)

  // Another window still shows the letter before as the last one.
  withdrawLetter(id, 'another letter', '')
  expect(getDunned(id)?.dunningStage).toBe(2)
  withdrawLetter(id, pressed.find(Boolean)?.id ?? '', 'sent by mistake')
  expect(getDunned(id)).toMatchObject({ dunningStage: 0, verzugspauschaleClaimed: false })

  updateRecord(invoices, id, (invoice): Invoice => ({ ...invoice, status: 'paid' }))
  expect(await writeLetter(id, { stage: 2 })).toBeNull()
})

it('reminds of invoices of other programs until they are paid', async () => {
  const id = addExternal({ ...late, customerType: 'consumer', amountGross: 100 })
  expect(countDueNow(berlinDay())).toBe(1)
  expect(await writeLetter(id, { stage: 1 })).toMatchObject({ verzugspauschale: 0, basiszinssatzSpread: 5 })
  editExternal(id, { customerName: 'Grete' })
  const external = getDunned(id)
  expect(external).toMatchObject({ dunningStage: 2, customerSnapshot: { name: 'Grete' } })
  payExternal(id, 'Paid')
  expect(listOverdue([getDunned(id) as Invoice], financialsOf({}), berlinDay())).toEqual([])
})
