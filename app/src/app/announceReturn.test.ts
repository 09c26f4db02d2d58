import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { followReturnedContacts, followReturnedRecords } from '@/core/projects/followReturns'
import { addRecords, getRecord, removeRecord } from '@/core/records'
import { contacts } from '@/data/records/contacts'
import { templates } from '@/data/records/templates'
import { setLocale } from '@/i18n'
import { toastStore } from '@/shared/services/showToast'
import { announceReturnedContacts, announceReturnedRecords } from './announceReturn'

beforeEach(() => setLocale('de'))
afterEach(() => setLocale('en'))

it.each([
  ['one contact', ['Ida'], '„Ida“ ist wieder da', /diesen Kontakt .* bearbeitet/, 'Kontakt öffnen'],
  ['several', ['Ole', 'Uwe'], '2 Kontakte sind wieder da', /Ole, Uwe .* bearbeitet/, 'Kontakte öffnen'],
])('says why deleted contacts are back: %s', async (_, names, title, message, label) => {
  toastStore.setState([], true)
  const stop = followReturnedContacts(announceReturnedContacts)
  const people = names.map((name) => ({ id: name, name }))
  addRecords(contacts, people)
  for (const { id } of people) removeRecord(contacts, id)
  addRecords(contacts, people, { received: true })
  expect(getRecord(contacts, names[0] ?? '')).toBeDefined()
  await vi.waitFor(() =>
    expect(toastStore.getState()).toMatchObject([
      { title, message: expect.stringMatching(message), action: { label } },
    ]),
  )
  stop()
})

it.each([
  [['Interview'], '„Interview“ ist wieder da', /bearbeitet/],
  [['Interview', 'Nacht'], '2 gelöschte Einträge sind wieder da', /Interview, Nacht .* bearbeitet/],
])('says once why deleted templates are back: %j', async (names, title, message) => {
  toastStore.setState([], true)
  const stop = followReturnedRecords(announceReturnedRecords)
  const back = names.map((name) => ({ id: name, name }))
  addRecords(templates, back)
  for (const { id } of back) removeRecord(templates, id)
  addRecords(templates, back, { received: true })
  await vi.waitFor(() =>
    expect(toastStore.getState()).toMatchObject([{ title, message: expect.stringMatching(message) }]),
  )
  stop()
})
