import { render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createProject } from '@/core/projects'
import type { Production } from '../useProductions'
import { Stages } from './Stages'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2027, 0, 2, 12) }))
afterEach(() => void vi.useRealTimers())

type Days = readonly [start: string, end: string]

const production = (stage: Production['stage'], name: string, prep: Days[], shoot: Days[]): Production => {
  const periods = (list: Days[]) => list.map(([start, end]) => ({ start, end }))
  const shootSchedule = { prepPeriods: periods(prep), shootingPeriods: periods(shoot), returnDays: [] }
  const project = createProject({ name, shootSchedule })
  const money = { seesBudget: true, budget: 0, spent: 0 }
  return { project, stage, day: '2027-01-02', ...money, late: [], state: { level: 'calm' } }
}

it.each<[string, Production['stage'], [string, Days[], Days[]][], string[]]>([
  [
    'what is prepared, also before its shooting days are known',
    'prep',
    [
      ['Feature', [['2026-12-28', '2027-01-10']], [['2027-01-13', '2027-01-14']]],
      ['Series', [['2026-12-28', '2027-01-10']], []],
      ['Advert', [['2027-01-02', '2027-01-02']], [['2027-01-04', '2027-01-04']]],
    ],
    ['Advert in 2 days', 'Series since 28.12.2026', 'Feature in 11 days'],
  ],
  [
    'what is shot, before what pauses between two blocks',
    'shooting',
    [
      [
        'Series',
        [],
        [
          ['2026-12-14', '2026-12-15'],
          ['2027-01-18', '2027-01-18'],
        ],
      ],
      ['Feature', [], [['2027-01-01', '2027-01-04']]],
    ],
    ['Feature 2 of 4', 'Series 2 of 3'],
  ],
])('says where each production is in time: %s', (_, stage, list, shown) => {
  const productions = list.map(([name, prep, shoot]) => production(stage, name, prep, shoot))
  render(<Stages productions={productions} onChoose={vi.fn()} />)
  const cards = screen.getAllByRole('button')
  const textOf = (card: HTMLElement) =>
    ['b', '.place'].map((part) => card.querySelector(part)?.textContent).join(' ')
  expect(cards.map(textOf)).toEqual(shown)
})
