/*
 * Times how the history of one item is picked out of 2,000 events and 200 projects. The records
 * are built once, outside the measured time, and each of the 30 runs checks its result before its
 * time counts.
 */
import type { OwnedGearTimelineEvent } from '../src/data/records/timelineEvents'
import { listGearHistory } from '../src/features/owned-gear/details/listGearHistory'
import { largeState } from '../test/sampleState'
import { type Figure, median } from './support/serve'

/** What an old camera went through, among the repairs of a whole rental house. */
export async function run(): Promise<Figure[]> {
  // Every tenth event belongs to the camera, which makes 200. Index 13 becomes a repair of gear-3
  // on 2026-05-13.
  const timelineEvents = Array.from(
    { length: 2000 },
    (_, index): OwnedGearTimelineEvent => ({
      id: `event-${index}`,
      owned_gear_id: index % 10 ? `gear-${index % 10}` : 'camera',
      event_type: index % 3 ? 'repair' : 'maintenance',
      start_date: `20${20 + (index % 7)}-0${1 + (index % 9)}-1${index % 10}`,
      cost: index,
    }),
  )
  const records = {
    projects: largeState(200, 10).projects ?? [],
    rentalTransactions: [],
    timelineEvents,
    damageReports: [],
    ownedGear: [],
  }
  const times = Array.from({ length: 30 }, () => {
    const start = performance.now()
    const history = listGearHistory({ id: 'camera' }, records)
    // A fast run that finds too few or too many events must not pass as a good time.
    if (history.length !== 200) throw new Error(`found ${history.length} events`)
    return performance.now() - start
  })
  return [
    { name: '200 events of an item, beside 200 projects', value: median(times), unit: 'ms', target: 17 },
  ]
}
