import { expect, it } from 'vitest'
import { mapReferences } from './mapReferences'
import { recordList } from './recordKind'
import { type RecordSection, readSections, referencesOf } from './recordSection'
import { projects } from './records/projects'

const sections: RecordSection[] = [
  { field: 'budget', read: (stored) => ({ lines: [], ...(stored as object) }) },
  { field: 'legs', empty: () => [] },
  { field: 'wardrobe', refersTo: { tailorId: 'contacts' } },
  { field: 'guests', refersTo: 'contacts' },
]

it('brings into shape what is stored, and leaves out what a project does not have', () => {
  expect(readSections({ id: 'p' }, sections)).toEqual({ id: 'p', legs: [] })
  const project = readSections({ id: 'p', budget: { currency: 'CHF' }, legs: null }, sections)
  expect(project).toEqual({ id: 'p', budget: { lines: [], currency: 'CHF' }, legs: [] })
})

it('follows the ids of a section, and equal names elsewhere only where they mean the same', () => {
  const kind = recordList('productions', { refersTo: { contactId: 'contacts', ...referencesOf(sections) } })
  const project = (id: string) => ({
    tailorId: 'old',
    guests: [id],
    wardrobe: [{ tailorId: id, fitting: { contactId: id } }],
  })
  const resolve = (id: string) => (id === 'old' ? 'new' : id)
  expect(mapReferences(project('old'), kind, 'contacts', resolve)).toEqual(project('new'))
})

it('moves the amounts of a rental house to the one that takes its place', () => {
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    categories: [],
    temporaryGear: [],
    rental_start_date: '2026-02-02',
    budget: { rental_old: 1200.1, rental_new: 300.2, rental_other: 50, crew: 9 },
    billingActuals: { rental_old: 80 },
    billingSettings: { lineInsurance: { rental_old: { insurancePercent: 3 } } },
  }
  const merge = (id: string) => (id === 'old' ? 'new' : id)
  expect(mapReferences(project, projects, 'userRentalHouses', merge)).toEqual({
    ...project,
    budget: { rental_new: 1500.3, rental_other: 50, crew: 9 },
    billingActuals: { rental_new: 80 },
    billingSettings: { lineInsurance: { rental_new: { insurancePercent: 3 } } },
  })
  // A house that is gone leaves what was spent on it.
  expect(mapReferences(project, projects, 'userRentalHouses', () => undefined)).toBe(project)
})
