/*
 * Tests how cardState makes one standing for a card out of the records of its copies, the live
 * progress on this device and the drives that are known, present or lost. The tables share one
 * card, two drives and a builder for records, and vary what happened to them. Later cases add what
 * records alone can't tell: drives of one name, drives that were replaced, and copies that hold
 * another card's files.
 */
import { expect, it } from 'vitest'
import type { CopyProgress } from '@/data/offloads'
import type { DataProjectDrive } from '@/data/records/dataProjects'
import type { Offload } from '@/data/records/offloads'
import type { DayCard } from '@/data/records/shootingDays'
import { cardState } from './cardState'

const card = { id: 'first', kind: 'camera', cardLabel: 'A001' } as DayCard
/**
 * Handle id and label are the same here, so that expected states can be read by name. The empty
 * date makes no drive newer than a copy.
 */
const drives = ['Shuttle', 'Archive'].map((label) => ({ id: label, handleId: label, label, addedAt: '' }))
/**
 * The label is in lower case on purpose: it still has to match A001. Each issue names its drive in
 * `details`, by which a failure is kept to that drive.
 */
const copy = (status: Offload['status'], onto: string[], failedOn: string[] = []) =>
  ({
    id: 'own',
    kind: 'camera',
    cardLabel: 'a001',
    status,
    destinationPaths: onto.map((drive) => `${drive}/NIGHT/A001`),
    verificationIssues: failedOn.map((details) => ({ kind: 'differs', path: 'clip.mov', details })),
  }) as Offload

/** A copy that another application has made and tells of. */
const outside = (...onto: string[]): Offload => ({
  ...copy('completed', []),
  id: 'offshoot-1',
  destinationPaths: onto.map((drive) => `/Volumes/${drive}/A001`),
})

// Copies run from the oldest to the latest, and each drive takes its state from the latest copy
// that tells of it. Where Shuttle alone was copied again, Archive is left with the older copy that
// never ended, which counts as bad. Where both were copied again, that older copy no longer
// matters.
it.each([
  ['nothing was copied', [], 'open'],
  ['both drives are whole', [copy('completed', ['Shuttle', 'Archive'])], 'safe'],
  [
    'each drive got it by a copy of its own',
    [copy('completed', ['Shuttle']), copy('completed', ['Archive'])],
    'safe',
  ],
  [
    'another application reports both drives',
    [{ ...copy('completed', ['Shuttle', 'Archive']), id: 'offshoot-1' }],
    'reported',
  ],
  [
    'two copies of another application went to drives without a name here',
    [outside('Third'), outside('Fourth')],
    'reported',
  ],
  ['another application has copied twice to one drive', [outside('Third'), outside('Third')], 'one-copy'],
  ['one of the two has no name here', [outside('Archive'), outside('Third')], 'reported'],
  [
    'the latest copy of another application failed',
    [outside('Third', 'Fourth'), { ...outside('Third'), status: 'failed' as const }],
    'bad',
  ],
  ['one drive has it', [copy('completed', ['Archive'])], 'one-copy'],
  ['a file differs on one of them', [copy('verification-issue', ['Shuttle', 'Archive'], ['Archive'])], 'bad'],
  [
    'the latest copy to a drive broke off',
    [copy('completed', ['Shuttle', 'Archive']), copy('failed', ['Archive'])],
    'bad',
  ],
  [
    'another device broke while it copied, and this one has copied it since',
    [copy('copying', ['Shuttle', 'Archive']), copy('completed', ['Shuttle', 'Archive'])],
    'safe',
  ],
  [
    'the drive of a broken device still lacks it',
    [copy('copying', ['Shuttle', 'Archive']), copy('completed', ['Shuttle'])],
    'bad',
  ],
  [
    'the camera went on with it after its first copy',
    [
      { ...copy('completed', ['Shuttle']), totalBytes: 70 },
      { ...copy('completed', ['Archive']), totalBytes: 90 },
    ],
    'bad',
  ],
  ['it is under way', [copy('copying', ['Shuttle', 'Archive'])], 'busy'],
])('says how a card stands when %s', (_case, offloads, expected) => {
  expect(cardState(card, { drives, offloads, copies: new Map() }).standing).toBe(expected)
})

const named = (handleId: string, label: string) => ({ handleId, label })

// The path is "Shuttle/NIGHT/A001", so a drive called NIGHT must not be taken for the one that was
// copied to. In the second row two drives are called Shuttle, and the first in the list is meant.
it.each([
  ['is called like the production', [named('other', 'NIGHT'), named('copied', 'Shuttle')]],
  [
    'has the name that the copied one had then',
    [named('copied', 'Shuttle'), named('copied', 'Master'), named('other', 'Shuttle')],
  ],
])('counts a copy on one drive alone, also if another one %s', (_case, known) => {
  const sources = { drives: known, offloads: [copy('completed', ['Shuttle'])], copies: new Map() }
  const { standing, drives: states } = cardState(card, sources)
  // The copied drive is listed twice in the second row, under two names, but has one state by its
  // handle id.
  expect([standing, Object.fromEntries(states)]).toEqual(['one-copy', { copied: 'whole', other: 'none' }])
})

// Shuttle and Backup are whole in each row; only Archive decides. Its failure counts while it can
// still be copied to, but not once it is gone or was added on 18 January, after the copy of 4
// January.
it.each([
  ['is still to be filled', drives, 'bad'],
  ['was removed', drives.slice(0, 1), 'safe'],
  ['gave its name to a new one', drives.map((drive) => ({ ...drive, addedAt: '2027-01-18' })), 'safe'],
])('after a copy to another one a broken drive that %s leaves the card %s', (_case, present, expected) => {
  const known = [...drives, named('Backup', 'Backup')]
  const offloads = [
    { ...copy('verification-issue', ['Shuttle', 'Archive'], ['Archive']), createdAt: '2027-01-04' },
    copy('completed', ['Backup']),
  ]
  const { standing } = cardState(card, {
    drives: known,
    present: [...present, named('Backup', 'Backup')],
    offloads,
    copies: new Map(),
  })
  expect(standing).toBe(expected)
})

// The record is resolved to the first SSD in the list, "elsewhere", and the live copy names
// "here". Both are whole, but drives are counted by label, which leaves one.
it('counts one drive once that two computers have added without a network', () => {
  const twins = [named('here', 'SSD'), named('elsewhere', 'SSD')]
  const drive = { root: 'here', status: 'completed' }
  const progress = { id: 'live', status: 'completed', drives: [drive] } as unknown as CopyProgress
  const { standing } = cardState(card, {
    drives: twins.toReversed(),
    offloads: [copy('completed', ['SSD']), { ...copy('completed', ['SSD']), id: 'live' }],
    copies: new Map([['live', progress]]),
  })
  expect(standing).toBe('one-copy')
})

/**
 * An issue of the kind "same-files" names the other card in `path`.
 */
const copyOfA000 = (status: Offload['status']) => ({
  ...copy(status, ['Shuttle', 'Archive']),
  verificationIssues: [{ kind: 'same-files', path: 'A000' }],
})

// Such a copy is no copy of this card, so it is passed over as soon as the card has one of its
// own. It shows as busy only while it runs, and a cancelled one leaves the card open.
it.each([
  ['alone', [copyOfA000('verification-issue')], 'same-files'],
  ['while they are copied', [copyOfA000('copying')], 'busy'],
  ['and that was cancelled', [copyOfA000('cancelled')], 'open'],
  [
    'and its own on one drive',
    [copyOfA000('verification-issue'), copy('completed', ['Archive'])],
    'one-copy',
  ],
])('never calls a card safe that has the files of another one, %s', (_case, offloads, expected) => {
  expect(cardState(card, { drives, offloads, copies: new Map() }).standing).toBe(expected)
})

// The record and the drive both still say "copying". The progress as a whole has failed, and that
// decides.
it('knows that a copy which was cut off is not under way', () => {
  const offload = { ...copy('copying', ['Shuttle']), id: 'one' }
  const drive = { root: 'Shuttle', label: 'Shuttle', status: 'copying' }
  const progress = {
    id: 'one',
    status: 'failed',
    stop: 'interrupted',
    drives: [drive],
  } as unknown as CopyProgress
  const copies = new Map([['one', progress]])
  expect(cardState(card, { drives, offloads: [offload], copies }).standing).toBe('bad')
})

it('knows the drive that a failed file does not concern', () => {
  const offloads = [copy('verification-issue', ['Shuttle', 'Archive'], ['Archive'])]
  expect(Object.fromEntries(cardState(card, { drives, offloads, copies: new Map() }).drives)).toEqual({
    Shuttle: 'whole',
    Archive: 'bad',
  })
})

// The card's id goes before its label: the copy says A001 but belongs to the first card, which is
// now called A000.
it('leaves a copy with its card once the next one has got that label', () => {
  const offloads = [{ ...copy('completed', ['Shuttle', 'Archive']), cardId: 'first' }]
  const standingOf = (id: string, cardLabel: string) =>
    cardState({ id, kind: 'camera', cardLabel }, { drives, offloads, copies: new Map() }).standing
  expect([standingOf('first', 'A000'), standingOf('next', 'A001')]).toEqual(['safe', 'open'])
})

// Copies name drives by label, so a replacement called Shuttle could inherit what lay on the lost
// one. The dates prevent it: the copy of 1 December is older than the new drive of 2 December and
// doesn't count for it, while that of 3 December does.
it('counts no copy on a drive that broke, also where the next one has its name', () => {
  const [shuttle, archive] = drives as [DataProjectDrive, DataProjectDrive]
  const whole = { ...copy('completed', ['Shuttle', 'Archive']), createdAt: '2026-12-01' }
  const stateWith = (offloads: Offload[], present = [archive], lost = [shuttle]) =>
    cardState(card, { drives: [...present, ...drives], present, lost, offloads, copies: new Map() }).standing
  expect(stateWith([whole])).toBe('one-copy')
  // With both drives lost nothing is left of the copy, and the card has to be copied again.
  expect(stateWith([whole], [], drives)).toBe('open')
  const next = { ...shuttle, handleId: 'next', addedAt: '2026-12-02' }
  expect(stateWith([whole], [next, archive])).toBe('one-copy')
  const again = { ...copy('completed', ['Shuttle']), id: 'again', createdAt: '2026-12-03' }
  expect(stateWith([whole, again], [next, archive])).toBe('safe')
})

// Three drives got the card and Backup is lost, which leaves two: still safe, but with a count of
// 2.
it('tells on how many drives a card is safe once one of three was lost', () => {
  const backup = named('Backup', 'Backup')
  const offloads = [copy('completed', ['Shuttle', 'Archive', 'Backup'])]
  const sources = {
    drives: [...drives, backup],
    present: drives,
    lost: [backup],
    offloads,
    copies: new Map(),
  }
  expect(cardState(card, sources)).toMatchObject({ standing: 'safe', copyCount: 2 })
})
