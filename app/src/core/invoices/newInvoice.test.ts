import { expect, it } from 'vitest'
import { planContactDedupe } from '@/data/contacts'
import { invoices } from '@/data/records/invoices'
import { addContact, getContacts, mergeContacts } from '../contacts'
import { createProject } from '../projects'
import { readQuoteSource } from '../quotes'
import { loadRecords } from '../records'
import { createInvoice } from '.'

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
