import { groupBy } from '@common/groupBy'
import { letterOf } from '@/data/projects'
import type { Shot } from '@/data/records/shots'
import { compareTexts } from '@/shared/utils/compareTexts'
import { byPlace, parentIdOf } from './order'

export type NumberFormat = 'numeric' | 'alphabetic'

/** 1, 2, 3 or A, B, C; after Z comes AA. */
export function formatNumber(counter: number, format: NumberFormat = 'numeric'): string {
  return format === 'numeric' ? String(counter) : letterOf(counter - 1)
}

/** The counter behind a number in either format; 0 for any other text. */
export function readNumber(text: string): number {
  if (/^\d+$/.test(text)) return Number(text)
  if (!/^[A-Z]{1,3}$/.test(text)) return 0
  return [...text].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0)
}

export interface NewNumber {
  id: string
  changes: { shot_number: string }
}

type Numbered = Pick<
  Shot,
  'id' | 'scene_id' | 'scene_number' | 'shot_number' | 'sort_index' | 'is_padding_block'
>

/** Each episode has a scene 1, so the number decides only where nothing else is known. */
const sceneKey = ({ scene_id, scene_number }: Numbered) => scene_id || scene_number || 'Unassigned'

const scenesOf = <T extends Numbered>(shots: readonly T[]): T[][] => [
  ...groupBy(shots.filter((shot) => !shot.is_padding_block).sort(byPlace), (shot) => sceneKey(shot)).values(),
]

const isSubshot = ({ shot_number }: Numbered) => shot_number.includes('.')

function numbersOf(shots: readonly Numbered[], format: NumberFormat): NewNumber[] {
  let main = 0
  let sub = 0
  return shots.flatMap((shot) => {
    if (isSubshot(shot)) {
      main ||= 1
      sub += 1
    } else {
      main += 1
      sub = 0
    }
    const number = formatNumber(main, format) + (sub ? `.${formatNumber(sub, format)}` : '')
    return number === shot.shot_number ? [] : [{ id: shot.id, changes: { shot_number: number } }]
  })
}

/** Numbers the shots of each scene in their order, and answers those that need another number. */
export const renumberShots = (shots: readonly Numbered[], format: NumberFormat = 'numeric'): NewNumber[] =>
  scenesOf(shots).flatMap((ofScene) => numbersOf(ofScene, format))

type Planned = Numbered &
  Pick<Shot, 'shoot_day' | 'shot_status' | 'created_at' | 'is_subshot' | 'parent_shot_id'>

/** Whether the numbers may stand on slates and reports already. */
const isFixed = (shots: readonly Planned[]) =>
  shots.some(({ shoot_day, shot_status }) => shoot_day || shot_status === 'completed')

const highestOf = (shots: readonly Numbered[]) =>
  Math.max(0, ...shots.map(({ shot_number }) => readNumber(shot_number.split('.')[0] ?? '')))

/** The counter behind the last sub-shot of a shot. */
export const highestSubshotOf = (siblings: readonly Pick<Shot, 'shot_number'>[]): number =>
  Math.max(0, ...siblings.map(({ shot_number }) => readNumber(shot_number.split('.').at(-1) ?? '')))

/** The counter behind the last shot of a scene: shots that are added to it are numbered from there. */
export const lastCounterOf = (ofScene: readonly Planned[]): number =>
  isFixed(ofScene) ? highestOf(ofScene) : ofScene.filter((shot) => !isSubshot(shot)).length

/** What the numbers have to be after the shot list was changed. New shots of a fixed scene get the next free one. */
export const numbersAfterEdit = (shots: readonly Planned[], format: NumberFormat = 'numeric'): NewNumber[] =>
  scenesOf(shots).flatMap((ofScene) => {
    if (!isFixed(ofScene)) return numbersOf(ofScene, format)
    let last = highestOf(ofScene)
    return ofScene.flatMap(({ id, shot_number }) => {
      if (shot_number) return []
      last += 1
      return [{ id, changes: { shot_number: formatNumber(last, format) } }]
    })
  })

const takenFirst = (one: Planned, other: Planned) =>
  Number(other.shot_status === 'completed') - Number(one.shot_status === 'completed')

/** Those that are taken already, and then the older ones, keep a number: it may stand on a slate. */
const byClaim = (one: Planned, other: Planned) =>
  takenFirst(one, other) ||
  compareTexts(one.created_at ?? '', other.created_at ?? '') ||
  compareTexts(one.id, other.id)

/** All but the first shot of each number. */
const beyondFirst = (shots: readonly Planned[]): Planned[] =>
  [...groupBy(shots, ({ shot_number }) => shot_number).values()].flatMap(([, ...others]) => others)

/** Sub-shots of a fixed scene whose number another one of their shot has, with the next free ones. */
const settleSubshots = (siblings: readonly Planned[], format: NumberFormat): NewNumber[] =>
  beyondFirst(siblings.toSorted((one, other) => takenFirst(one, other) || byPlace(one, other))).map(
    ({ id, shot_number }, index) => {
      const [main] = shot_number.split('.')
      const number = formatNumber(highestSubshotOf(siblings) + index + 1, format)
      return { id, changes: { shot_number: `${main}.${number}` } }
    },
  )

/**
 * New numbers where two people have given a scene the same one, each without a network. All devices arrive at the same.
 * Shots that come from another scene leave those of this one their numbers.
 */
export const settleDoubledNumbers = (
  shots: readonly Planned[],
  format: NumberFormat = 'numeric',
  arrived: ReadonlySet<string> = new Set(),
): NewNumber[] =>
  scenesOf(shots).flatMap((ofScene) => {
    const numbered = ofScene
      .filter((shot) => shot.shot_number && !isSubshot(shot))
      .sort(
        (one, other) => Number(arrived.has(one.id)) - Number(arrived.has(other.id)) || byClaim(one, other),
      )
    const doubled = beyondFirst(numbered)
    if (!doubled.length) {
      const ofShots = groupBy(ofScene.filter(isSubshot), parentIdOf)
      const subshots = [...ofShots.values()].flatMap((siblings) => settleSubshots(siblings, format))
      return subshots.length && !isFixed(ofScene) ? numbersOf(ofScene, format) : subshots
    }
    if (!isFixed(ofScene)) return numbersOf(ofScene, format)
    const last = highestOf(ofScene)
    return doubled.flatMap(({ id }, index): NewNumber[] => {
      const number = formatNumber(last + index + 1, format)
      const subshots = ofScene.filter((shot) => isSubshot(shot) && parentIdOf(shot) === id)
      return [
        { id, changes: { shot_number: number } },
        ...subshots.map((shot) => ({
          id: shot.id,
          changes: { shot_number: `${number}.${shot.shot_number.split('.')[1]}` },
        })),
      ]
    })
  })
