/*
 * Checks the naming of project copies and the tidying of crew entries, with the English fallbacks
 * as texts.
 */
import { expect, it } from 'vitest'
import { buildDuplicateName, normalizeCrewDraft } from './projectNaming'

const t = (_key: string, text: string) => text

// Taken names are compared trimmed, so ' Shoot (Copy 2) ' blocks number 2. Blank and default names
// both become 'Untitled project' first.
it.each([
  ['Shoot', ['Shoot', 'Shoot (Copy)', ' Shoot (Copy 2) '], 'Shoot (Copy 3)'],
  ['  ', [], 'Untitled project (Copy)'],
  ['New project', [], 'Untitled project (Copy)'],
])('names the copy of "%s" beside %j "%s"', (name, taken, copy) => {
  const projects = taken.map((other) => ({ name: other }))
  expect(buildDuplicateName(name, projects, t, new Set(['New project']))).toBe(copy)
})

it('keeps the crew members with any text and trims them', () => {
  expect(
    normalizeCrewDraft([
      { id: 'm1', name: ' Ida ', contactId: ' c1 ' },
      { contactId: 'c2', name: ' ' },
      null,
    ]),
  ).toEqual([{ id: 'm1', contactId: 'c1', name: 'Ida', role: '', phone: '', email: '' }])
})
