import { beforeEach, expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { hasLeft, listOverdue, type WrittenLetter } from '@/data/dunning'
import { sealOf } from '@/data/dunning/services/reminderRegister'
import type { EmailQueueEntry } from '@/data/mail'
import { type Invoice, invoices } from '@/data/records/invoices'
import { patchProfile } from '../companies'
import { addContact, updateContact } from '../contacts'
import { businessDay, payInvoice } from '../invoices'
import { addRecord, getRecord, loadRecords, updateRecord } from '../records'
import { replaceAppState } from '../state'
import {
  addExternal,
  breakdownOf,
  countDueNow,
  editExternal,
  financialsOf,
  getDunned,
  isLetterObsolete,
  noteLetterByHand,
  noteLetterMailed,
  payExternal,
  readTakenOver,
  renewLetter,
  unaskedCustomerOf,
  withdrawLetter,
  writeLetter,
} from '.'

/** The server's register: of each letter it lets the first one leave. */
const left = new Map<string, string>()
vi.mock('@/data/auth', async (original) => ({ ...(await original<object>()), getCurrentUid: () => 'me' }))
vi.mock('@/data/backendClient', () => ({
  loadBackendClient: vi.fn(async () => ({
    async rpc(_: string, { p_letter_id: id, p_seal: seal }: Record<string, string>) {
      if (!left.has(id ?? '')) left.set(id ?? '', seal ?? '')
      return { data: { seal: left.get(id ?? '') } }
    },
  })),
  needBackendClient: vi.fn(),
}))

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await loadRecords(invoices)
  patchProfile({ financials: { basiszinssatzCurrent: 1.27 } })
})

const late = { dueDate: '2026-01-31', invoiceNumber: 'RE-2026-0001' }
const addLate = () =>
  addRecord(invoices, { ...late, status: 'sent', total: 100, customerSnapshot: { name: 'Fjordlys' } })

it('claims by itself what the law of the seller grants: outside the EU the price alone, without a base rate', () => {
  const invoice = addLate()
  expect(breakdownOf(invoice, { stage: 1 }).verzugspauschale).toBe(40)
  patchProfile({
    preferences: { impressum: { countryCode: 'US' } },
    financials: { basiszinssatzCurrent: null },
  })
  expect(breakdownOf(invoice, { stage: 1, mahngebuehr: 0 }).totalDemanded).toBe(100)
})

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
  expect(countDueNow(businessDay())).toBe(1)
  expect(await writeLetter(id, { stage: 1 })).toMatchObject({ verzugspauschale: 0, basiszinssatzSpread: 5 })
  editExternal(id, { customerName: 'Grete' })
  const external = getDunned(id)
  expect(external).toMatchObject({ dunningStage: 2, customerSnapshot: { name: 'Grete' } })
  payExternal(id, 'Paid')
  expect(listOverdue([getDunned(id) as Invoice], financialsOf({}), businessDay())).toEqual([])
})

it('knows an invoice of another program that was taken over, and when the bank has paid it', async () => {
  const { id: takenOver } = addRecord(invoices, {
    ...late,
    status: 'partially_paid',
    total: 100,
    paidAmount: 40,
    customerSnapshot: { name: 'Grete', customerType: 'business' },
    importedFrom: 'sevdesk',
  })
  const known = readTakenOver(late.invoiceNumber)
  expect(known).toMatchObject({ customerName: 'Grete', amountGross: 60, dueDate: late.dueDate })
  const id = addExternal({ ...known, invoiceNumber: late.invoiceNumber })
  const owed = () => listOverdue([getDunned(id) as Invoice], financialsOf({}), businessDay())
  expect(owed()).toMatchObject([{ openAmount: 60 }])
  updateRecord(invoices, takenOver, { paidAmount: 90 })
  expect(owed()).toMatchObject([{ openAmount: 10 }])
  updateRecord(invoices, takenOver, { status: 'paid', paidAmount: 100 })
  expect([owed(), countDueNow(businessDay())]).toEqual([[], 0])
})

it('reckons from the day on which default began, also in letters that follow', async () => {
  const external = addExternal({ ...late, customerType: 'business', amountGross: 100 })
  const start = { day: '2026-03-01', reason: 'Arrived late' }
  for (const id of [addLate().id, external]) {
    expect(await writeLetter(id, { stage: 1, start })).toMatchObject({ verzugStartDate: '2026-03-01' })
    expect(getDunned(id)?.verzugStartDateOverrideReason).toBe('Arrived late')
    expect(await writeLetter(id, { stage: 2 })).toMatchObject({ verzugStartDate: '2026-03-01' })
    expect(await writeLetter(id, { stage: 3, start: null })).toMatchObject({ verzugStartDate: '2026-02-01' })
  }
})

it('holds a letter back that names an old sum, and writes it anew with the same fees', async () => {
  const { id } = addLate()
  const letter = (await writeLetter(id, { stage: 1, mahngebuehr: 5 })) as WrittenLetter
  const mail = {
    documentId: id,
    mahnungId: letter.id,
    tempId: `${await sealOf(letter)}.1`,
  } as EmailQueueEntry
  expect(await isLetterObsolete(mail)).toBe(false)
  payInvoice(id, { amount: 60, paidAt: '2026-03-01', paymentMethod: 'bank_transfer' }, 'Paid')
  await expect(isLetterObsolete(mail)).rejects.toMatchObject({ code: 'old_sum' })

  const next = await renewLetter(id, letter, 'The open sum has changed')
  expect(next).toMatchObject({ stage: 1, grossOutstanding: 40, mahngebuehr: 5, verzugspauschale: 40 })
  expect(getDunned(id)?.mahnungen?.map(({ withdrawn = false }) => withdrawn)).toEqual([true, false])
  expect(await isLetterObsolete(mail)).toBe(true)
  // Pressed in another window that still shows the first one.
  expect(await renewLetter(id, letter, '')).toBeNull()

  payInvoice(id, { paidAt: '2026-03-02', paymentMethod: 'bank_transfer' }, 'Paid')
  expect(await isLetterObsolete({ ...mail, mahnungId: next?.id })).toBe(true)
})

it('keeps other devices from sending a letter that went by hand', async () => {
  const { id } = addLate()
  const letter = (await writeLetter(id, { stage: 1 })) as WrittenLetter
  const mail = {
    documentId: id,
    mahnungId: letter.id,
    tempId: `${await sealOf(letter)}.1`,
    sendInput: { to: ['buchhaltung@example.org'] },
  } as unknown as EmailQueueEntry
  await noteLetterMailed(mail, '')
  expect(getDunned(id)?.mahnungen).toMatchObject([{ recipients: ['buchhaltung@example.org'] }])
  expect(await isLetterObsolete({ ...mail, tempId: 'written elsewhere.2' })).toBe(true)
})

it('counts a letter on paper as sent: what it demands may be old by then', async () => {
  const { id } = addLate()
  const letter = (await writeLetter(id, { stage: 1 })) as WrittenLetter
  const readLetter = () => getDunned(id)?.mahnungen?.[0] as WrittenLetter
  expect(hasLeft(readLetter())).toBe(false)
  await noteLetterByHand(id, letter, '')
  expect(hasLeft(readLetter())).toBe(true)
  payInvoice(id, { amount: 60, paidAt: '2026-03-01', paymentMethod: 'bank_transfer' }, 'Paid')
  const copy = { documentId: id, mahnungId: letter.id, tempId: `${await sealOf(letter)}.1` }
  expect(await isLetterObsolete(copy as EmailQueueEntry)).toBe(false)
})

it('asks less of a private person, also where the sealed invoice takes them for a business', async () => {
  const { id: contactId } = addContact({ name: 'Grete Fjordal', type: 'person' })
  const customerSnapshot = { customerType: 'business' as const, contactId }
  const sealed = addRecord(invoices, { ...late, status: 'sent', total: 100, customerSnapshot })
  expect(unaskedCustomerOf(sealed)?.id).toBe(contactId)
  expect(breakdownOf(sealed, { stage: 1 })).toMatchObject({ verzugspauschale: 40, basiszinssatzSpread: 9 })
  updateContact(contactId, { customerType: 'consumer' })
  expect(unaskedCustomerOf(sealed)).toBeUndefined()
  expect(await writeLetter(sealed.id, { stage: 1 })).toMatchObject({
    verzugspauschale: 0,
    basiszinssatzSpread: 5,
    sourcePayload: { about: { customerSnapshot: { customerType: 'consumer' } } },
  })
})

it.each([
  { type: 'company' as const },
  { vat_id: 'DE123456789' },
  { customerType: 'business' as const },
  { company: 'Halligkind' },
])('takes a customer with %j for a business without a question', (known) => {
  const { id: contactId } = addContact({ name: 'Grete', type: 'person', ...known })
  expect(unaskedCustomerOf({ customerSnapshot: { contactId } })).toBeUndefined()
})
