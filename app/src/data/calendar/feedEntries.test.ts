/*
 * Runs each case of a shared JSON table through the feed, from records to entries to the text of
 * an iCalendar file, and compares what can be read back from that text.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { type FeedConfig, type FeedRecords, feedEntries } from './feedEntries'
import { entriesToIcs } from './ics/entriesToIcs'
import { toIcsFile } from './ics/writeIcs'

/**
 * Each row of `events` holds UID, start, end and title, in the order of the file.
 */
interface FeedCase {
  name: string
  records: Partial<FeedRecords>
  config: FeedConfig
  events: string[][]
}

// The server has a copy of these rules, and its tests read the same cases.
const cases: FeedCase[] = JSON.parse(
  readFileSync(new URL('../../../../backend/test/calendarFeedCases.json', import.meta.url), 'utf8'),
)
const noGear = { categories: [], temporaryGear: [] }
const none = { projects: [], calendarEvents: [], ownedGear: [], timelineEvents: [], rentalTransactions: [] }

/**
 * Joins folded lines first, then skips parameters: "DTSTART;VALUE=DATE:20260504" gives "20260504".
 */
const valuesOf = (text: string, name: string) =>
  [...text.replaceAll('\r\n ', '').matchAll(new RegExp(`^${name}[:;](?:.*:)?(.*)\r$`, 'gm'))].map(
    ([, value]) => value,
  )

test.each(cases)('$name', ({ records, config, events }) => {
  // Cases may leave out the gear lists; what they do set wins, being spread last.
  const projects = (records.projects ?? []).map((project) => ({ ...noGear, ...project }))
  const all = { ...none, ...records, projects }
  const text = toIcsFile(entriesToIcs(feedEntries(all, config), all.calendarEvents, 'Calendar'))
  const [uids, starts, ends, titles] = ['UID', 'DTSTART', 'DTEND', 'SUMMARY'].map((name) =>
    valuesOf(text, name),
  )
  expect(uids?.map((uid, index) => [uid, starts?.[index], ends?.[index], titles?.[index]])).toEqual(events)
})
