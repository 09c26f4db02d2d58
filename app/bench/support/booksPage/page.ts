/// <reference types="vite/client" />
import {
  getLoaded,
  getRecord,
  inOneStep,
  loadRecords,
  takeBack,
  updateRecord,
  updateRecords,
} from '@/core/records'
import { connectStorage } from '@/core/state'
import { expenses } from '@/data/records/expenses'
import { createStorageService } from '@/data/storageService'

const service = createStorageService()

async function timed(work: () => unknown): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}

const read = () => timed(() => loadRecords(expenses))

/**
 * Picks records 997 apart, so that edits spread over the list: place 3 is index 2991. The list has
 * to reach that far for the highest place.
 */
const nth = (place: number) => getLoaded(expenses)[place * 997]?.id ?? ''

/** Each way in which a screen changes one of them; answers how long the page stood still. */
const edits: Record<string, (place: number) => unknown> = {
  one: (place) => updateRecord(expenses, nth(place), { notes: `edited ${place}` } as object),
  list(place) {
    // The map below finds the record by identity, so this has to be the very object that stands in
    // the list.
    const edited = getRecord(expenses, nth(place))
    updateRecords(expenses, (all) =>
      all.map((expense) => (expense === edited ? { ...expense, description: 'x' } : expense)),
    )
  },
  // One time covers both the change and taking it back.
  undone: (place) => takeBack(inOneStep(() => updateRecord(expenses, nth(place), { vendor: `${place}` }))),
}

async function edit(way: string, count: number): Promise<number[]> {
  const times: number[] = []
  for (let place = 0; place < count; place++) {
    times.push(await timed(() => edits[way]?.(place)))
    // A short rest outside the clock, so that work put off by one edit does not fall into the
    // next.
    await new Promise((resolve) => setTimeout(resolve, 20))
  }
  return times
}

Object.assign(window, {
  open: () => timed(() => connectStorage(service)),
  settle: service.settle,
  read,
  edit,
})
