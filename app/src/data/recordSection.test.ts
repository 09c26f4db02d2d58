import { expect, it } from 'vitest'
import { recordList } from './recordKind'
import { type RecordSection, readSections, referencesOf } from './recordSection'
import { mapReferences } from './storage-service/contactReferences'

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
