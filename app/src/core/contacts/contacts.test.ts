/*
 * These tests run the address book's actions against the shared record stores and read the results
 * back through `getContacts` and `findProject`. Most create contacts and a project that names
 * them, then merge or rename, and compare what projects and other contacts say afterwards. The
 * `Changes` that such an action answers go to `takeBack`, which must restore the earlier state.
 * The last table needs no stores: it hands `resolveUserLabel` all that it may know.
 */
import { expect, it } from 'vitest'
import { embedContacts } from '@/core/collab'
import { createProject, findProject } from '@/core/projects'
import { getRecords, takeBack } from '@/core/records'
import { planContactDedupe } from '@/data/contacts'
import { contacts } from '@/data/records/contacts'
import { projects } from '@/data/records/projects'
import { translate } from '@/i18n'
import { addContact, findContactUses, getContacts, keepOwnContact, mergeContacts, updateContact } from '.'
import { resolveUserLabel } from './userLabels'

/**
 * Turns a record into its entries minus one field, so that edit times don't count in a comparison.
 * As entries form an array, `toEqual` compares the order of the fields too.
 */
const without = (field: string) => (record: object) => Object.entries(record).filter(([key]) => key !== field)

it('merges contacts wherever they are named, and leaves everything as it was when that is taken back', async () => {
  const stays = addContact({ name: 'Ida Falk', email: 'ida@falk.de', phone: '0171 1234567' })
  const goes = addContact({ name: 'Falk Ida', email: 'ida@falk.de' })
  // The project names the contact that goes in three ways: as crew, as production contact and
  // directly on an item. The second assignment names the crew row instead.
  const { id } = createProject({
    crew: [{ id: 'row', contactId: goes.id, name: 'Ida' }],
    productionContactId: goes.id,
    categories: [
      {
        id: 'k',
        name: 'Camera',
        items: [
          {
            id: 'i',
            name: 'Bag',
            quantity: 1,
            providerAssignments: [
              { id: 'x', type: 'crewmember', crewMemberId: goes.id },
              { id: 'y', type: 'crewmember', crewMemberId: 'row' },
            ],
          },
        ],
      },
    ],
  })
  const before = {
    people: getRecords(contacts).map(without('updated_at')),
    projects: getRecords(projects).map(without('lastEdited')),
  }
  const changes = await mergeContacts(planContactDedupe(getContacts()))
  // The other contact is still stored, marked as merged; only the shown list leaves it out.
  expect(getContacts().map((contact) => contact.id)).toEqual([stays.id])
  expect(findProject(id)).toMatchObject({ productionContactId: stays.id, crew: [{ contactId: stays.id }] })
  const assignments = findProject(id)?.categories[0]?.items[0]?.providerAssignments
  // `resolve` returns an id unchanged when `idMap` lacks it, so 'row' survives the same pass that
  // turns the contact's id into the one that stays.
  expect(assignments?.map(({ crewMemberId }) => crewMemberId)).toEqual([stays.id, 'row'])
  expect(findContactUses([stays.id]).projects).toHaveLength(1)

  takeBack(changes)
  expect({
    people: getRecords(contacts).map(without('updated_at')),
    projects: getRecords(projects).map(without('lastEdited')),
  }).toEqual(before)
})

it('finds a contact also under the id of one that went into it, as a device that was offline names it', async () => {
  const [stays, goes] = ['Ida Falk', 'Falk Ida'].map((name) => addContact({ name }).id) as [string, string]
  // This plan is written by hand, and its halves must agree: `ops` says which contacts are joined,
  // `idMap` which references are rewritten.
  await mergeContacts({ ops: [{ survivorId: stays, sourceIds: [goes] }], idMap: new Map([[goes, stays]]) })
  // Created after the merge, so no rewriting has touched it: the old id has to be resolved when it
  // is read.
  const { id } = createProject({ crew: [{ id: 'row', contactId: goes, name: 'Falk Ida' }] })
  expect(findContactUses([stays]).projects).toMatchObject([{ id }])
  embedContacts(id, 'me')
  // The embedded copy keeps the id that the project uses, but carries the name of the contact that
  // stayed.
  expect(findProject(id)?.embeddedContacts).toMatchObject([{ id: goes, name: 'Ida Falk' }])
})

it('renames a company at the people who work there, and people on their projects', () => {
  const company = addContact({ name: 'Deichlicht', type: 'company' })
  // Written in lower case on purpose: companies are matched by `plainName`, not by the exact text.
  const bosse = addContact({ name: 'Bosse', company: 'deichlicht' })
  const { id } = createProject({ crew: [{ id: 'row', contactId: bosse.id, name: 'Bosse' }] })
  updateContact(company.id, { name: 'Deichlicht GmbH' })
  const changes = updateContact(bosse.id, { name: 'Bosse Hinrichsen' })
  expect(getContacts().find((contact) => contact.id === bosse.id)?.company).toBe('Deichlicht GmbH')
  expect(findProject(id)?.crew?.[0]?.name).toBe('Bosse Hinrichsen')
  // `changes` holds the second edit only, so this takes back the new name of the person, not that
  // of the company.
  takeBack(changes)
  expect(findProject(id)?.crew?.[0]?.name).toBe('Bosse')
})

it('keeps people at their company when that goes into another one, until it is taken back', async () => {
  const [stays, goes] = ['Nordlys Film GmbH', 'Nordlys'].map(
    (name) => addContact({ name, type: 'company' }).id,
  ) as [string, string]
  // People hold their company as text, not as an id, so `idMap` can't reach it; the merge has to
  // rename it at each of them.
  const tove = addContact({ name: 'Tove', company: 'Nordlys' })
  const companyOfTove = () => getContacts().find(({ id }) => id === tove.id)?.company
  const changes = await mergeContacts({
    ops: [{ survivorId: stays, sourceIds: [goes] }],
    idMap: new Map([[goes, stays]]),
  })
  expect(companyOfTove()).toBe('Nordlys Film GmbH')
  takeBack(changes)
  expect(companyOfTove()).toBe('Nordlys')
})

it('keeps the surname that only the contact that goes has, also in the crew of projects', async () => {
  const mia = addContact({ name: 'Mia', phones: ['0171 777888'], city: 'Kiel' })
  const kohl = addContact({ name: 'Mia Kohl', phones: ['0171 777888'] })
  const { id } = createProject({ crew: [{ id: 'row', contactId: mia.id, name: 'Mia' }] })
  // The two share a phone number but neither an email nor a full name, hence the fuzzy matching.
  const changes = await mergeContacts(planContactDedupe([mia, kohl], { includeFuzzy: true }))
  expect(getContacts()).toContainEqual(
    expect.objectContaining({ id: mia.id, name: 'Mia Kohl', city: 'Kiel' }),
  )
  // The row named the surviving id from the start, so remapping has nothing to do here. The fuller
  // name arrives by the `updateContact` at the end of the merge, which edits projects as well.
  expect(findProject(id)?.crew?.[0]?.name).toBe('Mia Kohl')
  takeBack(changes)
  expect(findProject(id)?.crew?.[0]?.name).toBe('Mia')
})

it('keeps the user’s own contact in step with their profile, and what they wrote there themselves', () => {
  const own = () => getContacts().find(({ isProfileContact }) => isProfileContact)
  const profile = { uid: 'u', displayName: 'Tilda Arens', email: 't@a.de', role: '1st AD', city: 'Kiel' }
  keepOwnContact('u', profile)
  // The second call must find the contact that the first one made, and add none.
  keepOwnContact('u', profile)
  expect(getContacts().filter(({ isProfileContact }) => isProfileContact)).toHaveLength(1)
  updateContact(own()?.id ?? '', { city: 'Husum', notes: 'Mine' })
  // With the earlier profile as `before`, only name and role count as changed. The city is 'Kiel'
  // in both, so the 'Husum' typed into the contact stays.
  keepOwnContact('u', { ...profile, displayName: 'Tilda Arens-Falk', role: 'Director' }, profile)
  expect(own()).toMatchObject({
    name: 'Tilda Arens-Falk',
    role: 'Director',
    city: 'Husum',
    notes: 'Mine',
    linked_user_id: 'u',
  })
})

// The rows follow the order of the sources: address book, own profile, public profiles, then the
// fallbacks for a UUID and for any other id.
it.each([
  ['u1', 'Ida Falk', 'ida@falk.de'],
  ['me', 'Mira', 'mira@example.org'],
  ['p1', 'Tilda', null],
  ['p2', 'Unknown User', null],
  ['p3', 'ivo@example.org', 'ivo@example.org'],
  ['0a1b2c3d-0000-4000-8000-000000000000', 'User 0a1b2c', null],
  ['somebody', 'Unknown User', null],
])('calls the account %s %s', (id, name, email) => {
  // The empty email in the profile makes the account's address step in, while the profile's 'Mira'
  // wins over the account's 'M.'.
  const known = {
    contacts: [{ id: 'c', name: 'Ida Falk', email: 'ida@falk.de', linked_user_id: 'u1' }],
    user: { uid: 'me', displayName: 'M.', email: 'mira@example.org' },
    profile: { displayName: 'Mira', email: '' },
    publicProfiles: {
      p1: { displayName: 'Tilda', email: null },
      p2: { displayName: null, email: null },
      p3: { displayName: null, email: 'ivo@example.org' },
    },
  }
  expect(resolveUserLabel(id, known, translate)).toEqual({ name, email })
})
