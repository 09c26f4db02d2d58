import { afterEach, expect, it, vi } from 'vitest'
import { planContactDedupe } from '@/data/contacts'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { sharedProjects } from '@/data/records/sharedProjects'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { revokeAccess } from '../collab'
import { patchProfile } from '../companies'
import { addContact, getContacts, mergeContacts } from '../contacts'
import { createProject } from '../projects'
import { readQuoteSource } from '../quotes'
import { addRecord, loadRecords, updateRecord } from '../records'
import { createInvoice } from '.'

afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

it('bills the customer of a project that names a contact by its id from before a merge', async () => {
  await loadRecords(invoices)
  const address = { street: 'Deichstr.', zip: '26121', city: 'Oldenburg' }
  addContact({ name: 'Hallig Film', email: 'office@hallig.de', ...address })
  const old = addContact({ name: 'Film Hallig', email: 'office@hallig.de' })
  await mergeContacts(planContactDedupe(getContacts()))
  // Another device had no network meanwhile.
  const project = createProject({ name: 'Ufer', productionContactId: old.id })
  const answer = await createInvoice(`project:${project.id}`)
  expect(answer).toMatchObject({ invoice: { customerSnapshot: { name: 'Hallig Film', city: 'Oldenburg' } } })
  const quote = await readQuoteSource(`project:${project.id}`)
  expect(JSON.stringify(quote)).toContain('Oldenburg')
})

it.each([
  ['the owner of a job that they sell', true, 'editor', 'Tilda Arens'],
  ['the client who has hired the crew', false, 'editor', 'Hallig Film'],
  ['the client of an own job', true, 'owner', 'Hallig Film'],
] as const)('asks for wages and for own gear from %s', async (_, isSoldByOwner, role, name) => {
  await loadRecords(invoices)
  const crew = [{ id: 'c', name: 'Tilda Arens', uid: 'tilda' }]
  const project = createProject({ name: 'Ufer', client: 'Hallig Film', isSoldByOwner, crew })
  const access = { ownerUid: 'tilda', canViewBudget: false, canViewAllContracts: false }
  addRecord(sharedProjects, { id: project.id, role, ...access })
  const sheet = addRecord(timesheetProjects, {
    name: 'Ufer',
    linkedProjectId: project.id,
    productionCompany: 'Hallig Film', // as older versions filled it in
  })
  const items = [{ id: 'l', name: 'Dolly', quantity: 1, price: 90 }]
  const rental = addRecord(rentalTransactions, { linked_project_id: project.id, items })
  for (const source of [`timesheet:${sheet.id}`, `subrental:${rental.id}`])
    expect(await createInvoice(source)).toMatchObject({ invoice: { customerSnapshot: { name } } })
})

it('bills hours to whoever sells the job, also once its project is no longer shared', async () => {
  await loadRecords(invoices)
  const ownerUid = 'tilda'
  const camera = { id: 'a', type: 'owned_user', ownerUid, ownerName: 'Tilda Arens' }
  const items = [{ id: 'i', name: 'Camera', quantity: 1, providerAssignments: [camera] }]
  const project = createProject({
    client: 'Hallig Film',
    isSoldByOwner: true,
    categories: [{ id: 'g', name: 'Gear', items }],
  })
  const access = { ownerUid, canViewBudget: false, canViewAllContracts: false }
  addRecord(sharedProjects, { id: project.id, role: 'viewer', ...access })
  const sheet = addRecord(timesheetProjects, {
    name: 'Ufer',
    linkedProjectId: project.id,
    productionCompany: 'Hallig Film', // as the project said before its owner had sold the job
  })
  const customer = { invoice: { customerSnapshot: { name: 'Tilda Arens' } } }
  expect(await createInvoice(`timesheet:${sheet.id}`)).toMatchObject(customer)
  await revokeAccess(project.id)
  expect(await createInvoice(`timesheet:${sheet.id}`)).toMatchObject(customer)
})

it('bills work from the time of a small business without VAT, and later work with it', async () => {
  await loadRecords(invoices)
  const vatChanges = [{ day: '2026-01-01', wasSmallBusiness: true }]
  patchProfile({ financials: { isKleinunternehmer: false, vatChanges } })
  const taxOf = async (day: string) => {
    const items = [{ id: 'l', name: 'Dolly', quantity: 1, price: 100 }]
    const rental = addRecord(rentalTransactions, { start_date: day, end_date: day, items })
    const answer = await createInvoice(`subrental:${rental.id}`)
    return 'invoice' in answer && [answer.invoice.taxTreatment, answer.invoice.taxAmount]
  }
  expect(await taxOf('2025-12-30')).toEqual(['kleinunternehmer', 0])
  expect(await taxOf('2026-01-04')).toEqual(['standard', 19])
})

it('asks for the difference alone where a billed day is corrected after a raise', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(customerQuotes)])
  const agreementId = 'tv-ffs-2025'
  const sheet = addRecord(timesheetProjects, { name: 'Nordlicht', agreementId, rate: { amount: 480 } })
  const times = { callTime: '08:00', wrapTime: '19:45', pauseMinutes: 45 }
  const day = addRecord(timeEntries, { timesheetProjectId: sheet.id, date: '2026-12-30', ...times })
  const write = async () => {
    const answer = await createInvoice(`timesheet:${sheet.id}`)
    return (
      'invoice' in answer &&
      answer.invoice.lineItems?.map(({ description, lineNet }) => [description, lineNet])
    )
  }
  expect(await write()).toHaveLength(3) // 480 with an hour for 48 + 12
  updateRecord(timesheetProjects, sheet.id, { rate: { amount: 520 } })
  updateRecord(timeEntries, day.id, { wrapTime: '20:00' })
  // 520 with 65 + 13 + 6.50: what was paid isn't asked for by the hour again.
  expect(await write()).toEqual([['Nachberechnung\n30.12.2026', 64.5]])
  expect(await write()).toEqual([])
})

it.each([
  // In Berlin it was the afternoon before, or already the next day.
  ['US', 'America/Los_Angeles', '2027-01-01T00:10:00.000Z', '2026-12-31'],
  ['NZ', 'Pacific/Auckland', '2026-12-31T11:10:00.000Z', '2027-01-01'],
  ['DE', 'America/Los_Angeles', '2027-01-01T00:10:00.000Z', '2027-01-01'],
])('dates an invoice of a business in %s, written in %s, by its own day', async (country, zone, now, day) => {
  vi.stubEnv('TZ', zone)
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) })
  await loadRecords(invoices)
  patchProfile({ impressum: { countryCode: country } })
  expect(await createInvoice(null)).toMatchObject({ invoice: { invoiceDate: day } })
})
