import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { type FeedConfig, type FeedRecords, feedEvents } from './feedEvents'
import { writeCalendar } from './writeCalendar'

interface FeedCase {
  name: string
  records: FeedRecords
  config: FeedConfig
  events: string[][]
}

const cases: FeedCase[] = JSON.parse(
  readFileSync(new URL('../../test/calendarFeedCases.json', import.meta.url), 'utf8'),
)
const valuesOf = (text: string, name: string) =>
  [...text.replaceAll('\r\n ', '').matchAll(new RegExp(`^${name}[:;](?:.*:)?(.*)\r$`, 'gm'))].map(
    ([, value]) => value,
  )

test.each(cases)('$name', ({ records, config, events }) => {
  const text = writeCalendar('Calendar', feedEvents(records, config))
  const [uids, starts, ends, titles] = ['UID', 'DTSTART', 'DTEND', 'SUMMARY'].map((name) =>
    valuesOf(text, name),
  )
  expect(uids?.map((uid, index) => [uid, starts?.[index], ends?.[index], titles?.[index]])).toEqual(events)
  expect(text.split('\r\n').every((line) => Buffer.byteLength(line) <= 75)).toBe(true)
})
