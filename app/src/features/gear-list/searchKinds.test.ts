import { expect, it } from 'vitest'
import type { SearchSurroundings } from '@/core/search'
import { translate } from '@/i18n'
import { searchKinds } from './searchKinds'

it('names the days of the job that has the gear: many have the same', () => {
  const [{ entriesOf, toResult } = expect.fail()] = searchKinds
  const surroundings = { t: translate, deviceById: () => undefined } as unknown as SearchSurroundings
  const project = {
    id: 'p',
    name: 'Hafenklang',
    categories: [{ id: 'c', name: 'Kran', items: [{ id: 'i', name: 'Crane', quantity: 1 }] }],
    temporaryGear: [],
    shootSchedule: {
      prepPeriods: [{ start: '2026-03-11', end: '2026-03-11' }],
      shootingPeriods: [{ start: '2026-03-12', end: '2026-03-12' }],
      returnDays: [],
    },
  }
  const [entry = expect.fail()] = entriesOf?.(project, surroundings) ?? []
  expect(toResult(entry as never, surroundings).place).toBe('Hafenklang, 12.3.2026, Kran')
})
