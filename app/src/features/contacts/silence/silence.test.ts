import { expect, it } from 'vitest'
import { addContact, findContact } from '@/core/contacts'
import { reachedBy } from './followReached'
import { noteReached } from './noteReached'
import { bySilence, daysOfSilence, isSilent, type SilentPerson } from './silentPeople'

it('counts whom a link rings or writes to, however the number is written', () => {
  const ida = addContact({ name: 'Ida', phones: ['+49 (0)171 39200 31'], phone: '+49 (0)171 39200 31' })
  const bo = addContact({ name: 'Bo', emails: ['Bo@example.org'], email: 'Bo@example.org' })
  const eve = addContact({ name: 'Eve', emails: ['eve@example.org'], email: 'eve@example.org' })
  noteReached(reachedBy('tel:0171 3920031'))
  noteReached(reachedBy('mailto:bo%40example.org,nobody@example.org?subject=eve@example.org'))
  expect([ida, bo, eve].map(({ id }) => Boolean(findContact(id)?.contactedAt))).toEqual([true, true, false])
  expect(reachedBy('/contacts?tab=crew')).toEqual([])
})

it('names people after a week, first those of projects that run', () => {
  const today = '2027-01-31'
  const contact = (id: string, contactedAt?: string) => ({ id, name: id, contactedAt })
  expect(daysOfSilence(contact('a', '2027-01-24T12:00:00Z'), today)).toBe(7)
  expect(isSilent(contact('a', '2027-01-24T12:00:00Z'), today)).toBe(true)
  expect(isSilent(contact('b', '2027-01-25T12:00:00Z'), today)).toBe(false)
  expect(isSilent(contact('c'), today)).toBe(true)
  expect(isSilent({ ...contact('d'), type: 'company' }, today)).toBe(false)
  const person = (id: string, days: number | null, isNeeded = false): SilentPerson => ({
    contact: contact(id),
    days,
    projects: 0,
    isNeeded,
  })
  const sorted = [
    person('never', null),
    person('long', 40),
    person('short', 8),
    person('runs', null, true),
  ].sort(bySilence)
  expect(sorted.map(({ contact: { id } }) => id)).toEqual(['runs', 'long', 'short', 'never'])
})
