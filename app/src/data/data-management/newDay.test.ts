/*
 * Tests what a new shooting day starts with: its template, cameras, reel numbers and cards. Days
 * are built from only the fields that the tested functions read, and cast to the full type. Reel
 * counting is tested by itself first, then through the labels of seeded cards. The last test looks
 * for labels that occur twice across days.
 */
import { expect, it } from 'vitest'
import type { DataProject } from '../records/dataProjects'
import type { DayCard, ShootingDay } from '../records/shootingDays'
import { carryForward, pickCarryForwardTemplateId } from './carryForward'
import { nextReelForCamera, repeatedLabels, seedCards } from './dayCards'

const dataProject: DataProject = { id: 'p', name: 'Night', drives: [], defaultTemplateId: 'of-project' }
/**
 * The cards come after the other fields, so the first argument always decides them.
 */
const dayWith = (cards: Partial<DayCard>[], fields: Partial<ShootingDay> = {}) =>
  ({ cameraPackages: [], episodes: [], crew: {}, ...fields, cards }) as unknown as ShootingDay
const camera = (cameraLetter: string, reelNumber: number) =>
  ({ kind: 'camera', cameraLetter, reelNumber }) as const

// Each row takes the best remaining candidate off the known templates, so the choice falls to the
// next one: day, project, person, then null.
it.each([
  ['the day before', ['of-day', 'of-project', 'last'], 'of-day'],
  ['the production, when that one was deleted', ['of-project', 'last'], 'of-project'],
  ['this person', ['last'], 'last'],
  ['nobody, when none is left', [], null],
])('takes the template of %s', (_case, knownTemplateIds, expected) => {
  const prevShootingDay = dayWith([], { templateId: 'of-day' })
  expect(
    pickCarryForwardTemplateId({
      dataProject,
      prevShootingDay,
      userLastUsedTemplateId: 'last',
      knownTemplateIds,
    }),
  ).toBe(expected)
})

it('takes cameras with their settings over, but no timecode and no episodes', () => {
  // The lower case letter is deliberate: carrying over makes it upper case.
  const settings = { letter: 'a', name: 'LF', metadata: { codec: 'ProRes' } }
  const { cameraPackages, episodes } = carryForward({
    dataProject,
    prevShootingDay: dayWith([], {
      cameraPackages: [{ id: 'c', ...settings, timecode: { fps: '25' } }],
      episodes: [{ id: 'e', name: '101' }],
    }),
  })
  // The id is generated anew for each carried camera, so only its type can be expected.
  expect(cameraPackages).toEqual([{ ...settings, letter: 'A', id: expect.any(String) }])
  expect(episodes).toEqual([])
})

it('counts the reels of each camera on over the days', () => {
  // Letters are compared exactly, so reel 9 of "a" doesn't count for "A": its highest is 4, and 5
  // follows. "C" has no cards and starts at 1.
  const days = [dayWith([camera('A', 1), camera('A', 2), camera('a', 9)]), dayWith([camera('A', 4)])]
  expect([nextReelForCamera(days, 'A'), nextReelForCamera(days, 'C')]).toEqual([5, 1])
})

it('gives each camera with a letter a card, and sound one where somebody mixes', () => {
  const cameraPackages = [
    { id: '1', letter: 'A', name: 'LF' },
    { id: '2', letter: '', name: 'Spare' },
  ]
  const labels = (soundMixerName: string | null) =>
    seedCards({
      shootingDay: { cameraPackages, soundMixerNameOverride: null },
      dataProject: { ...dataProject, soundMixerName },
      priorShootingDays: [dayWith([camera('A', 30), { kind: 'sound', cameraLetter: null, reelNumber: 12 }])],
    }).map(({ cardLabel }) => cardLabel)
  // Camera A goes from 30 to 31 and sound from 12 to 13, each counted by itself. The spare camera
  // has no letter and so gets no card.
  expect(labels('Imre')).toEqual(['A031', 'S013'])
  expect(labels(null)).toEqual(['A031'])
})

it('points out a label that two cards have, however it is written', () => {
  // Labels are compared and returned in lower case, hence "a001" for both.
  expect([...repeatedLabels([dayWith([{ cardLabel: 'A001' }]), dayWith([{ cardLabel: 'a001' }])])]).toEqual([
    'a001',
  ])
})
