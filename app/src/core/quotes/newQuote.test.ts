import { expect, it, vi } from 'vitest'
import { customerQuotes } from '@/data/records/customerQuotes'
import { sharedProjects } from '@/data/records/sharedProjects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { addContact } from '../contacts'
import { createInvoice } from '../invoices'
import { createProject } from '../projects'
import { addRecord, loadRecords } from '../records'
import { setPreferences } from '../state'
import { createQuote, readQuoteSource } from '.'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'rieke' }))

it.each([
  ['work and gear of its owner to them, where they pay for the job', true, ['Gaffer', 'Dolly', 'Lamp']],
  [
    'work of its owner as their own, where the client pays',
    false,
    ['Producer', 'Gaffer', 'Dolly', 'Lenses', 'Lamp', 'Drone'],
  ],
])('never offers, as a member of a project, %s', async (_, isSoldByOwner, offered) => {
  const ownedBy = (ownerUid: string) => [{ id: ownerUid, type: 'owned_user', ownerUid }]
  const rentedAt = (id: string) => [{ id, type: 'rental', rentalHouseIds: [id], customRate: 300 }]
  const house = addRecord(userRentalHouses, { name: 'Kranich Verleih' })
  const project = createProject({
    isSoldByOwner,
    budget: { customLines: [{ id: 'drone', label: 'Drone', section: 'equipment' }], custom_drone: 800 },
    crew: [
      { id: 'tilda', role: 'Producer', dayRate: 600, ownLabour: true },
      { id: 'tom', role: 'Gaffer', dayRate: 520 },
    ],
    categories: [
      {
        id: 'gear',
        name: 'Gear',
        items: [
          { id: 'camera', name: 'Camera', quantity: 1, providerAssignments: ownedBy('tilda') },
          { id: 'dolly', name: 'Dolly', quantity: 1, providerAssignments: ownedBy('rieke') },
          { id: 'lenses', name: 'Lenses', quantity: 1, providerAssignments: rentedAt('house of tilda') },
          { id: 'lamp', name: 'Lamp', quantity: 1, providerAssignments: rentedAt(house.id) },
        ],
      },
    ],
  })
  const access = { canViewBudget: true, canViewAllContracts: false }
  addRecord(sharedProjects, { id: project.id, role: 'editor', ownerUid: 'tilda', ...access })
  const answer = await readQuoteSource(`project:${project.id}`)
  const { lineItems = [], crewLines = [] } = answer.ok ? answer.seed : {}
  expect(lineItems.map(({ description }) => description)).toEqual(offered)
  expect(crewLines.some(({ isMe }) => isMe)).toBe(false)
})

it('offers a job in the money in which its prices were typed', async () => {
  const project = createProject({ crew: [{ id: 'tom', role: 'Gaffer', dayRate: 520 }] })
  const currencyOf = async () => {
    const answer = await readQuoteSource(`project:${project.id}`)
    return answer.ok && answer.seed.currency
  }
  expect(await currencyOf()).toBe('EUR')
  setPreferences({ currency: 'CHF' })
  expect(await currencyOf()).toBe('CHF')
})

it('names on the next papers of a project the person whom its first quote did', async () => {
  await loadRecords(customerQuotes)
  const { id: contactId, name } = addContact({ name: 'Fjordlys Film', type: 'company' })
  const client = { client: name, productionContactId: contactId }
  const ufer = createProject({ name: 'Ufer', ...client })
  const watt = createProject({ name: 'Watt', ...client })
  const offer = (projectId: string, issueDate: string, contact: string) =>
    addRecord(customerQuotes, { projectId, issueDate, customerSnapshot: { name, contactId, contact } })
  offer(ufer.id, '2026-02-01', 'Jonna Reik')
  offer(watt.id, '2026-02-09', 'Piet Hansen')
  const named = { customerSnapshot: { name, contact: 'Jonna Reik' } }
  expect(await createQuote(`project:${ufer.id}`)).toMatchObject({ quote: named })
  expect(await createInvoice(`project:${ufer.id}`)).toMatchObject({ invoice: named })
})
