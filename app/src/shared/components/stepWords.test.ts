/*
 * Runs stepWords on the state before and after a single change and compares the words it gives.
 * The cases go from one field of a row to whole rows, notes and a new record.
 */
import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { stepWords } from './stepWords'

const battery = { id: 'vm', name: 'V-Mount 150 Wh', quantity: 2 }
const charger = { id: 'ch', name: 'Charger', quantity: 1 }
const withItems = (...items: object[]) =>
  ({
    id: 'p',
    name: 'Kaltes Ufer',
    notes: '',
    categories: [{ id: 'c', name: 'Power', items }],
  }) as never as Project
const before = withItems(battery, charger)
const shot = { id: 's', project_id: 'p', scene_number: '12', shot_number: '3', notes: '' }

// One changed field is named along with its row. Two fields of the same row leave just the name of
// the row, and two removed rows leave the category that held them.
it.each([
  [
    'a quantity',
    'projects',
    before,
    withItems({ ...battery, quantity: 5 }, charger),
    'V-Mount 150 Wh, quantity',
  ],
  [
    'two fields of a row',
    'projects',
    before,
    withItems({ ...battery, quantity: 5, details: 'full' }, charger),
    'V-Mount 150 Wh',
  ],
  ['a new row', 'projects', withItems(charger), before, 'V-Mount 150 Wh'],
  ['a removed row', 'projects', before, withItems(battery), 'Charger'],
  ['a moved row', 'projects', before, withItems(charger, battery), 'V-Mount 150 Wh'],
  ['two rows', 'projects', before, withItems(), 'Power, gear'],
  ['notes', 'projects', before, { ...before, notes: 'By noon' }, 'Notes'],
  ['notes of a shot', 'shots', shot, { ...shot, notes: 'Handheld' }, 'Notes'],
  ['a new plan', 'floorPlans', undefined, { id: 'f', name: 'Kitchen' }, 'Kitchen'],
])('says what a step has changed: %s', (_, key, was, now, words) => {
  // Gives back the default text and ignores the key, so the expected words are the English
  // defaults.
  const t = (_: string, text: string) => text
  expect(stepWords(t as never, [{ key, id: 'x', before: was, after: now }])).toBe(words)
})
