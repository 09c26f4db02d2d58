/*
 * Pins down how readings of a call sheet are merged into a brief that people also edit. Every test
 * merges at least twice, often with a manual change in between, and the rows of each reading carry
 * other ids, so matching has to rest on their content. The text passed last matters as well: for
 * the same text a differently worded row counts as known, while a revised text may bring news.
 * What earlier readings said travels inside the brief itself.
 */
import { expect, it } from 'vitest'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { mergeReading } from './mergeReading'

const sheet = 'Text of the call sheet'
const empty: ShootDayBrief = {
  id: 'b',
  date: '',
  locations: [],
  timeline: [],
  hotels: [],
  contacts: [],
  customInfos: [],
}
/** Each reading gives its rows new ids. */
const readingOf = (id: string) => ({
  date: '2027-03-01',
  crewCall: '07:00',
  locations: [{ id: `place-${id}`, name: 'Studio  Nord', address: 'Hafenstr. 1' }],
  timeline: [{ id: `lunch-${id}`, time: '13:00', label: 'Lunch' }],
})

it('adds what was read, and keeps what somebody has typed', () => {
  const typed = {
    ...empty,
    crewCall: '05:15',
    locations: [{ id: 'own', name: 'Studio Nord', parking: 'Yard' }],
    customInfos: [{ id: 'note', text: 'Bring boots' }],
  }
  // The read name has two spaces and still finds the typed row, since spaces are collapsed for
  // matching. The row keeps its id, name and parking and gains only the address it lacked.
  const brief = mergeReading(typed, readingOf('1'), sheet)
  expect(brief).toMatchObject({ date: '2027-03-01', crewCall: '05:15', customInfos: typed.customInfos })
  expect(brief.locations).toEqual([
    { id: 'own', name: 'Studio Nord', parking: 'Yard', address: 'Hafenstr. 1' },
  ])
  // Equality covers the remembered rows too. The notes leave out ids, so a repeated reading adds
  // none.
  expect(mergeReading(brief, readingOf('2'), sheet)).toEqual(brief)
})

it('brings no row back that somebody has deleted or reworded, also once the brief was saved', () => {
  const brief = mergeReading(empty, readingOf('1'), sheet)
  const later = [{ id: 'lunch-1', time: '14:00', label: 'Lunch' }]
  for (const timeline of [[], later]) {
    // The memory of earlier readings has to survive saving as plain JSON, which a Set, for
    // example, would not.
    const saved = JSON.parse(JSON.stringify({ ...brief, timeline }))
    // The read "13:00 lunch" is remembered as known, so it is not added again, neither to the
    // emptied list nor beside the lunch moved to 14:00.
    expect(mergeReading(saved, readingOf('2'), sheet).timeline).toEqual(timeline)
  }
})

it('keeps rows apart that share a time, or have no name', () => {
  const reading = () => ({
    timeline: ['Hotel Nord', 'Hotel Süd'].map((locationName) => ({
      id: crypto.randomUUID(),
      time: '07:00',
      label: 'Pick-up',
      locationName,
    })),
    contacts: ['1st AD', 'Production'].map((role) => ({ id: crypto.randomUUID(), name: '', role })),
  })
  // Both read pick-ups have the subject "07:00 pick-up". The typed row must take the one that
  // agrees with its hotel, although the other comes first in the reading.
  const typed = {
    ...empty,
    timeline: [{ id: 'own', time: '07:00', label: 'Pick-up', locationName: 'Hotel Süd' }],
  }
  const brief = mergeReading(typed, reading(), sheet)
  expect(brief.timeline.map(({ locationName }) => locationName)).toEqual(['Hotel Süd', 'Hotel Nord'])
  // With an empty name the subject falls back to the other texts of the row, here the role.
  // Otherwise both contacts would count as one.
  expect(brief.contacts.map(({ role }) => role)).toEqual(['1st AD', 'Production'])
  expect(mergeReading(brief, reading(), sheet)).toEqual(brief)
})

it('follows a revised sheet where nobody has touched what the first one said', () => {
  const brief = mergeReading(
    empty,
    {
      ...readingOf('1'),
      timeline: [
        { id: 'a', time: '13:00', label: 'Lunch' },
        { id: 'b', time: '07:00', label: 'Pick-up' },
        { id: 'c', time: '07:15', label: 'Pick-up' },
      ],
    },
    sheet,
  )
  // One added field makes this row a touched one: it no longer equals what was noted of the
  // reading, so the revised sheet may not move it.
  const own = brief.timeline.map((row) => (row.id === 'b' ? { ...row, locationName: 'My hotel' } : row))
  const revised = {
    locations: [{ id: 'x', name: 'Studio Nord', address: 'Hafenstr. 9' }],
    timeline: [
      { id: 'y', time: '07:20', label: 'Pick-up' },
      { id: 'z', time: '13:30', label: 'Lunch' },
    ],
  }
  const { timeline, locations } = mergeReading({ ...brief, timeline: own }, revised, 'Revised sheet')
  expect(locations.map(({ address }) => address)).toEqual(['Hafenstr. 9'])
  // Rows are matched without their time here. Lunch moves to 13:30 under its old id, and the new
  // 07:20 goes to the untouched "c" and not to "b", which stands before it.
  expect(timeline).toEqual([
    { id: 'a', time: '13:30', label: 'Lunch' },
    { id: 'b', time: '07:00', label: 'Pick-up', locationName: 'My hotel' },
    { id: 'c', time: '07:20', label: 'Pick-up' },
  ])
})

it('knows rows again that another reading of the same text words differently', () => {
  const reading = (id: string, lunch: string, boots: string) => ({
    timeline: [
      { id: `call-${id}`, time: '07:00', label: 'Crew call' },
      { id: `lunch-${id}`, time: '13:00', label: lunch },
    ],
    customInfos: [{ id: `boots-${id}`, text: boots }],
  })
  const brief = mergeReading(empty, reading('1', 'Lunch', 'Bring boots, it is wet'), sheet)
  // The notes share "boots" and "wet". That is two of the four words of the shorter one, just the
  // half that a note needs. The lunch is known again by its time alone.
  const other = reading('2', 'Meal break', 'Wet ground: boots needed')
  const { timeline, customInfos } = mergeReading(brief, other, sheet)
  expect({ timeline, customInfos }).toEqual({ timeline: brief.timeline, customInfos: brief.customInfos })
  // Nothing remembered is missing at 19:00, so the wrap is real news even from the same text.
  const missed = { ...other, timeline: [...other.timeline, { id: 'wrap', time: '19:00', label: 'Wrap' }] }
  expect(mergeReading(brief, missed, sheet).timeline).toHaveLength(3)
  // In another text the same time may be another thing.
  expect(mergeReading(brief, other, 'Revised sheet').timeline).toHaveLength(3)
})

it('adds whom another reading of the same text finds, also beside somebody of the same surname whom it missed', () => {
  const reading = (...names: string[]) => ({
    contacts: names.map((name) => ({ id: crypto.randomUUID(), name, role: '' })),
  })
  const brief = mergeReading(empty, reading('Ida Falk', 'Eve Koch'), sheet)
  // "Eve Koch" is wholly contained in "Eve M. Koch", two of two words, and counts as the same
  // person. "Ida Falk" and "Bo Falk" share one of two, which is too little for a name.
  const { contacts } = mergeReading(brief, reading('Bo Falk', 'Eve M. Koch'), sheet)
  expect(contacts.map(({ name }) => name)).toEqual(['Ida Falk', 'Eve Koch', 'Bo Falk'])
})

it('adds what another reading of the same text finds at the time of something that is known', () => {
  const reading = (...labels: string[]) => ({
    timeline: labels.map((label) => ({ id: crypto.randomUUID(), time: '07:00', label })),
  })
  const brief = mergeReading(empty, reading('Crew call'), sheet)
  // Both rows share the time of the missing "Crew call", but it may use up only one. The general
  // crew call shares four words with it, counting "07" and "00", the pick-up only two, so the
  // pick-up remains as news.
  const { timeline } = mergeReading(brief, reading('Pick-up at hotel', 'General crew call'), sheet)
  expect(timeline.map(({ label }) => label)).toEqual(['Crew call', 'Pick-up at hotel'])
})
