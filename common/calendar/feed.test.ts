import { expect, test } from 'vitest'
import { type FeedConfig, type FeedRecords, feedEntries } from './feed'
import cases from './feedCases.json'
import { icsEvents } from './icsEvents'
import { toIcsFile, writeIcs } from './writeIcs'

interface FeedCase {
  name: string
  records: Partial<FeedRecords>
  config: FeedConfig
  events: string[][]
}

const none = { projects: [], calendarEvents: [], ownedGear: [], timelineEvents: [], rentalTransactions: [] }
const words = (type: string) =>
  ({ subrental: 'Sub-rental' })[type] ?? type.charAt(0).toUpperCase() + type.slice(1)

const valuesOf = (text: string, name: string) =>
  [...text.replaceAll('\r\n ', '').matchAll(new RegExp(`^${name}[:;](?:.*:)?(.*)\r$`, 'gm'))].map(
    ([, value]) => value,
  )

test.each(cases as FeedCase[])('$name', ({ records, config, events }) => {
  const all: FeedRecords = { ...none, ...records }
  const text = toIcsFile(writeIcs(icsEvents(feedEntries(all, config, words), all.calendarEvents, words)))
  const [uids, starts, ends, titles] = ['UID', 'DTSTART', 'DTEND', 'SUMMARY'].map((name) =>
    valuesOf(text, name),
  )
  expect(uids?.map((uid, index) => [uid, starts?.[index], ends?.[index], titles?.[index]])).toEqual(events)
})
