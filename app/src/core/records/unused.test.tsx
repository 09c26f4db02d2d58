import { expect, it } from 'vitest'
import { addContact } from '@/core/contacts'
import { findUnusedContacts } from '@/core/contacts/findUnused'
import { putCustomDevices, toggleFavoriteDevice } from '@/core/devices'
import { findUnusedDevices } from '@/core/devices/findUnused'
import { createProject, deleteProject } from '@/core/projects'
import { invoices } from '@/data/records/invoices'
import { addRecord, loadWholeState } from '.'

it('finds contacts that nothing names, also no project in the trash and no invoice', async () => {
  await loadWholeState()
  const person = (name: string, others = {}) => addContact({ name, ...others }).id
  const { id } = createProject({ crew: [{ id: 'r', contactId: person('In the trash') }] })
  deleteProject(id)
  addRecord(invoices, { id: 'i', customerSnapshot: { contactId: person('Customer') } })
  person('Favorite', { isFavorite: true })
  person('Me', { isProfileContact: true })
  person('Nordlys', { type: 'production_company' })
  person('Deichlicht', { type: 'company' })
  person('Unused', { company: 'Deichlicht' })
  expect((await findUnusedContacts()).map(({ name }) => name)).toEqual(['Unused'])
})

it('finds own devices that are on no list, by name as well, and no favorites', async () => {
  putCustomDevices(['Listed', 'Typed', 'Starred', 'Unused'].map((name) => ({ id: `own-${name}`, name })))
  toggleFavoriteDevice('own-Starred')
  const items = [
    { id: '1', name: 'Renamed', quantity: 1, deviceLibraryItemId: 'own-Listed' },
    { id: '2', name: 'typed', quantity: 1 },
  ]
  createProject({ categories: [{ id: 'c', name: 'Camera', items }] })
  expect((await findUnusedDevices()).map(({ name }) => name)).toEqual(['Unused'])
})
