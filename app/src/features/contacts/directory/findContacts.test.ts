import { expect, it } from 'vitest'
import type { Contact } from '@/data/records/contacts'
import { translate } from '@/i18n'
import { contactSearch, filterContacts, groupContacts } from './findContacts'

it('finds people in each department where they have a role', () => {
  const contacts: Contact[] = [
    { id: 'nuri', name: 'Nuri', roles: ['1st AC', 'Producer'], role: '1st AC', defaultRole: '1st AC' },
    // The department that somebody chose holds for the first role.
    { id: 'tom', name: 'Tom', roles: ['Runner', 'Gaffer'], role: 'Runner', department: 'camera' },
    { id: 'ada', name: 'Ada', role: 'Producer' },
  ]
  const idsIn = (department: 'camera' | 'production' | 'light' | 'sound') => {
    const found = filterContacts(contacts, { part: 'people', department })
    const groups = groupContacts(found, 'department', { t: translate, locale: 'en', department })
    expect(groups.map(({ id }) => id)).toEqual(found.length ? [department] : [])
    return found.map(({ id }) => id)
  }
  expect(idsIn('camera')).toEqual(['nuri', 'tom'])
  expect(idsIn('production')).toEqual(['nuri', 'ada'])
  expect(idsIn('light')).toEqual(['tom'])
  expect(idsIn('sound')).toEqual([])
})

it.each([
  ['+49 170 555', '0170 5551234'],
  ['0049170555', '0170 5551234'],
  ['0170/555', '+49 (0)170 5551234'],
  ['+49 40 12', '040 123456'],
  ['49170', '+49 170 5551234'],
])('finds by %s whom one reaches by %s', (query, phone) => {
  const people: Contact[] = [
    { id: 'jana', name: 'Jana', phone },
    { id: 'bo', name: 'Bo', phone: '0171 9999999' },
  ]
  expect(contactSearch(translate)(people, query).map(({ id }) => id)).toEqual(['jana'])
})

it.each([
  ['focus puller', '1. Kameraassistenz'],
  ['Kameraassistentin', '1st AC'],
  ['kameramann', 'Director of photography'],
  ['gaffer', 'Oberbeleuchtung'],
  ['Beleuchter', 'Electrician'],
])('finds by "%s" whoever works as "%s"', (query, role) => {
  const people: Contact[] = [
    { id: 'jana', name: 'Jana', role },
    { id: 'bo', name: 'Bo', role: 'Runner' },
  ]
  expect(contactSearch(translate)(people, query).map(({ id }) => id)).toEqual(['jana'])
})
