/*
 * Checks which drives are named for a card and in what order: present ones first, then those that
 * left with a copy.
 */
import { expect, it } from 'vitest'
import { drivesOfCard } from './drivesOfCard'

const drive = (name: string) => ({ id: name, handleId: name, label: name, addedAt: '', isPrimary: false })

it('names a drive that has left with a copy of the card, and none that left without', () => {
  const drives = new Map([
    ['Shuttle', 'whole'],
    ['Archive', 'whole'],
    ['Broken', 'bad'],
  ] as const)
  const present = { drives: [drive('Shuttle'), drive('New')] }
  const session = { drives: [drive('Archive'), drive('Broken'), drive('Shuttle')] }
  // The session is passed twice and repeats a present drive, yet each name may appear once.
  const named = drivesOfCard({ drives }, present, [session, session])
  expect(named.map(({ label }) => label)).toEqual(['Shuttle', 'New', 'Archive'])
})
