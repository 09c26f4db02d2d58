import { expect, it } from 'vitest'
import type { SyncQuestion } from '@/data/records/syncMarks'
import {
  addQuestion,
  foldQuestions,
  keepAsking,
  type OpenQuestion,
  sortQuestions,
  toOpenQuestion,
  uniteTexts,
} from './openQuestions'
import { withPlace } from './places'

const question = (fields: Partial<SyncQuestion> = {}): SyncQuestion => ({
  id: 'q',
  type: 'invoices',
  entityId: 'i',
  path: ['notes'],
  mine: 'Terms\nPhone: ask for the number',
  theirs: 'Terms\nLaptop: paid by card',
  ...fields,
})

it.each([
  ['goes on where somebody writes another line', 'Terms\nLaptop: paid by card\nSecond page', 'remote'],
  ['ends once both stand there', 'Terms\nPhone: ask for the number\nLaptop: paid by card', null],
  ['ends with another text', 'Nothing to note', null],
])('a question about a longer text %s', (_, notes, inUse) => {
  expect(toOpenQuestion({ id: 'i', notes }, question())?.inUse ?? null).toBe(inUse)
})

it('asks once about a longer text, with all that was written there', () => {
  const next = question({
    id: 'r',
    mine: 'Terms\nLaptop: paid by card\nPhone: second line',
    theirs: 'Terms\nThird',
  })
  const changes = addQuestion([question()], next)
  expect(changes.map(({ after }) => after)).toEqual([undefined, expect.objectContaining({ id: 'r' })])
  for (const line of ['ask for the number', 'second line'])
    expect(changes[1]?.after).toMatchObject({ mine: expect.stringContaining(line) })
  expect(uniteTexts('Terms\nmine', 'Terms\ntheirs')).toBe('Terms\nmine\ntheirs')
})

it('asks once about a value that both have changed again, by what they wrote last', () => {
  const about = (id: string, mine: number) => question({ id, path: ['total'], mine, theirs: 9 })
  const changes = addQuestion([about('q', 3)], about('r', 4))
  expect(changes.map(({ after }) => after)).toEqual([undefined, about('r', 4)])
})

it.each([[true], [false]])(
  'asks about units of a sub-rental only where nobody else decides them: %s',
  (isLinked) => {
    const rental = { id: 'i', items: [{ id: 'l', quantity: 9, linked_from_project: isLinked }] }
    const asked = question({
      type: 'rentalTransactions',
      path: ['items', 'l', 'quantity'],
      mine: 3,
      theirs: 9,
    })
    expect(toOpenQuestion(rental, asked) === null).toBe(isLinked)
  },
)

it('asks about the color of a rental house at the house, and not again for each row that it supplies', () => {
  const supplier = { id: 's', type: 'rental', rentalHouseIds: ['h'], color: 'blue', isOwnColor: true }
  const project = {
    id: 'p',
    color: 'blue',
    categories: [{ id: 'c', items: [{ id: 'r', providerAssignments: [supplier] }] }],
  }
  const asked = (path: string[]) =>
    toOpenQuestion(project, question({ type: 'projects', path, mine: 'red', theirs: 'blue' }))
  expect(asked(['categories', 'c', 'items', 'r', 'providerAssignments', 's', 'color'])).toBeNull()
  expect(asked(['color'])).toMatchObject({ inUse: 'remote' })
})

it('no longer asks about a removed row that somebody else has edited since', () => {
  const sheet = (title: string) => ({ id: 's', title })
  const project = (title: string) => ({ id: 'p', callSheets: [sheet(title)] })
  const removed = question({
    type: 'projects',
    entityId: 'p',
    path: ['s'],
    mine: sheet('Day 3'),
    theirs: undefined,
  })
  const change = { before: project('Day 3'), after: project('Day 3, harbor') }
  expect(keepAsking([removed], 'projects', 'p', change)).toEqual([
    expect.objectContaining({ id: removed.id, before: removed }),
  ])
  expect(keepAsking([removed], 'projects', 'p', change)[0]).not.toHaveProperty('after')
})

it('finds what is kept by the id of a row elsewhere, such as the days of a crew member', () => {
  const path = ['crewSchedule', 'tilda', '2027-01-11']
  const project = {
    id: 'p',
    crew: [{ id: 'tilda', name: 'Tilda' }],
    crewSchedule: { tilda: { '2027-01-11': 'off' } },
  }
  const asked = question({ type: 'projects', entityId: 'p', path, mine: 'tentative', theirs: 'off' })
  expect(toOpenQuestion(project, asked)).toMatchObject({ inUse: 'remote' })
  expect(withPlace(project, path, 'tentative')).toEqual({
    ...project,
    crewSchedule: { tilda: { '2027-01-11': 'tentative' } },
  })
  // What is gone by now stands in no other place either.
  expect(toOpenQuestion({ ...project, crewSchedule: {} }, { ...asked, theirs: undefined })).toMatchObject({
    inUse: 'remote',
  })
})

it('puts a thousand questions in order without comparing each with all others', () => {
  const ids = Array.from({ length: 1000 }, (_, place) => `i${place}`)
  const project = { id: 'p', items: ids.map((id) => ({ id, status: 'packed' })) }
  let reads = 0
  const asked = ids.toReversed().map(
    (id): OpenQuestion => ({
      id,
      get path() {
        reads += 1
        return ['items', id, 'status']
      },
      local: 'needed',
      remote: 'packed',
      inUse: 'remote',
      followers: [],
    }),
  )
  const sorted = sortQuestions(project, foldQuestions(undefined, project, asked))
  expect(sorted.map(({ id }) => id)).toEqual(ids)
  expect(reads).toBeLessThan(1000 * 50)
})
