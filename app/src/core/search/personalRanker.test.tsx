import { beforeEach, expect, it, vi } from 'vitest'
import { personalRanker } from './personalRanker'
import type { SearchHit } from './recordIndex'

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: new Date('2027-03-01') })
})

const hit = (name: string, score: number, isOnlyRange = false) =>
  ({ id: `project/${name}`, result: { name }, score, isOnlyRange }) as SearchHit
const found = [
  hit('Ufer', 190),
  hit('Kaltes Ufer', 190),
  hit('Am Ufer', 190),
  hit('Uferlos', 132),
  hit('Ufer 50–135', 190, true),
]
const rank = () => personalRanker.rank(found, ['ufer']).map(({ result }) => result.name)
const open = (name: string, times: number) => {
  for (let count = 0; count < times; count++) personalRanker.noteUse(`project/${name}`)
}

it('lifts what is opened often, never above an exact or a better result', () => {
  expect(rank()).toEqual(found.map(({ result }) => result.name))
  open('Kaltes Ufer', 1)
  for (const name of ['Am Ufer', 'Uferlos', 'Ufer 50–135']) open(name, 30)
  expect(rank()).toEqual(['Ufer', 'Am Ufer', 'Kaltes Ufer', 'Uferlos', 'Ufer 50–135'])

  // What somebody needs now counts more than last year's job.
  vi.setSystemTime(new Date('2028-03-01'))
  open('Kaltes Ufer', 2)
  expect(rank().slice(0, 3)).toEqual(['Ufer', 'Kaltes Ufer', 'Am Ufer'])
  personalRanker.forget()
  expect([rank(), localStorage.length]).toEqual([found.map(({ result }) => result.name), 0])
})

it('keeps the last hundred things, and takes no harm from what else is stored', () => {
  localStorage.setItem('kvr:searchUse', '{"a":{"points":"x"},"b":null}')
  expect(personalRanker.hasUses()).toBe(false)
  open('Kaltes Ufer', 3)
  expect([...personalRanker.readOften()]).toEqual(['project/Kaltes Ufer'])
  vi.advanceTimersByTime(1000)
  for (let count = 0; count < 100; count++) open(`${count}`, 1)
  expect(personalRanker.readOften().size).toBe(0)
})
