import { beforeEach, expect, it } from 'vitest'
import { type AppUser, actAs } from '@/data/auth/authState'
import { defaultCompanyIdOf } from '@/data/companies'
import { createEmptyState } from '@/data/createEmptyState'
import { companies } from '@/data/records/companies'
import { sharedProjects } from '@/data/records/sharedProjects'
import { chooseCompany, patchProfile } from '../companies'
import { createProject } from '../projects'
import { addRecord } from '../records'
import { replaceAppState, setPreferences } from '../state'
import { linkedTo, newSheet, type SheetFields, withoutProposals } from './newSheet'

beforeEach(() => replaceAppState(createEmptyState()))

const me = { id: 'me', role: '1st AC', dayRate: 480, ownLabour: true }

it.each<[string, Partial<SheetFields>, string, number | undefined]>([
  ['takes role and day rate of the own work', {}, '1st AC', 480],
  ['keeps what somebody has typed', { role: 'Focus', rate: { type: 'daily', amount: 500 } }, 'Focus', 500],
  ['makes no day rate a weekly one', { rate: { type: 'weekly' } }, '1st AC', undefined],
])('%s when a timesheet is linked to its project', (_, typed, role, amount) => {
  const project = createProject({ name: 'Ufer', crew: [{ id: 'dop', role: 'DoP', dayRate: 900 }, me] })
  const form = { ...newSheet('de-hh', 'Mara'), ...typed }
  const linked = { ...form, ...linkedTo(project, form) }
  expect([linked.role, linked.rate?.amount]).toEqual([role, amount])
})

it('keeps nothing of a wrong project but what somebody typed', () => {
  const project = createProject({ name: 'Ufer', crew: [me] })
  const form = newSheet('de-hh', 'Mara')
  const linked = { ...form, ...linkedTo(project, form) }
  expect(linked).toMatchObject({ name: 'Ufer', role: '1st AC', rate: { amount: 480 } })
  const typed = { productionCompany: 'Hallig', rate: { type: 'daily' as const, amount: 500 } }
  expect(withoutProposals(linked, project)).toMatchObject({ role: '', rate: form.rate })
  expect(withoutProposals({ ...linked, ...typed }, project)).toMatchObject(typed)
})

it('begins in the money of the business, and takes the rate of a budget with its own', () => {
  patchProfile({ financials: { currency: 'USD' } })
  setPreferences({ currency: 'EUR' }) // for gear and budgets
  const form = newSheet('us', 'Joe')
  const project = createProject({ name: 'Ufer', crew: [me] })
  expect([form, linkedTo(project, form)].map(({ rate }) => rate)).toMatchObject([
    { currency: 'USD' },
    { currency: 'EUR', amount: 480 },
  ])
})

it.each([
  ['of another one', undefined],
  ['that was chosen for gear', 'CHF'],
])('begins in the money of the business whose books are open, not in that %s', (_, currency) => {
  if (currency) setPreferences({ currency })
  const first = { id: defaultCompanyIdOf('mara'), ownerUid: 'mara', currency: 'CHF' }
  for (const company of [first, { id: 'berlin', currency: 'EUR' }]) addRecord(companies, company)
  chooseCompany('berlin')
  expect(newSheet('de-be', 'Mara').rate).toMatchObject({ currency: 'EUR' })
})

it('takes nothing of the work of whoever owns a shared project', () => {
  const project = createProject({ name: 'Ufer', crew: [me] })
  addRecord(sharedProjects, { id: project.id, role: 'editor', ownerUid: 'nils' } as never)
  const linked = linkedTo(project, newSheet('de-hh', 'Mara'))
  expect([linked.role, linked.rate]).toEqual([undefined, undefined])
})

it('takes the role of whom the crew of a shared project names by the address of their account', () => {
  const crew = [me, { id: 'mara', role: 'Gaffer', email: 'Mara@kelvora.example' }]
  const project = createProject({ name: 'Ufer', crew })
  addRecord(sharedProjects, { id: project.id, role: 'editor', ownerUid: 'nils' } as never)
  actAs({ uid: 'mara', email: 'mara@kelvora.example' } as AppUser)
  expect(linkedTo(project, newSheet('de-hh', 'Mara')).role).toBe('Gaffer')
})
