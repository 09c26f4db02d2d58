import { expect, it } from 'vitest'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { narrowDocuments, noFilter, withoutFolder } from './narrowDocuments'

const documents = [
  {
    id: 'a',
    file_name: 'Permit Brücke.pdf',
    notes: 'Until Friday, Uferstraße',
    document_type: 'permit',
    folder_id: 'f',
  },
  { id: 'b', file_name: 'Script.pdf', notes: '', document_type: 'script', folder_id: 'gone' },
] as ProjectDocument[]

it.each([
  [{}, ['a', 'b']],
  [{ query: 'friday brucke' }, ['a']],
  [{ query: 'uferstrasse' }, ['a']],
  [{ type: 'script' }, ['b']],
  [{ folder: 'f' }, ['a']],
  [{ folder: withoutFolder }, ['b']],
  [{ query: 'script', folder: 'f' }, []],
])('finds by words, kind and folder: %j', (filter, found) => {
  const narrowed = narrowDocuments(documents, { ...noFilter, ...filter }, new Set(['f']))
  expect(narrowed.map(({ id }) => id)).toEqual(found)
})
