import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import { translate } from '@/i18n'
import type { Project } from '@/types'
import { projectsOfContact } from './contactProjects'

it('lists also projects that name a contact from before it went into this one', () => {
  const ida = { id: 'ida', name: 'Ida Falk' }
  const contacts = addressBookOf([ida, { id: 'gone', name: 'Falk Ida', merged: true, mergedInto: 'ida' }])
  const project = (id: string, fields: Partial<Project>): Project => ({
    id,
    name: id,
    categories: [],
    temporaryGear: [],
    ...fields,
  })
  const projects = [
    project('crew', { crew: [{ id: 'row', contactId: 'gone', name: 'I.', role: 'DIT' }] }),
    project('production', { productionContactId: 'gone' }),
    project('other', { crew: [{ id: 'row', contactId: 'bo', name: 'Bo' }] }),
  ]
  expect(projectsOfContact(projects, ida, contacts, translate).map(({ project: { id } }) => id)).toEqual([
    'crew',
    'production',
  ])
})
