import { generateId } from '@/shared/utils/generateId'
import { sharedId } from '@/shared/utils/stableId'
import { formatReel } from '../folder-templates'
import type { DataProject } from '../records/dataProjects'
import type { DayCamera, DayCard, ShootingDay } from '../records/shootingDays'
import { isCameraLetter } from './shootingDayChecks'

type DayWithCards = Pick<ShootingDay, 'cards'>
type Day = Pick<ShootingDay, 'cameraPackages' | 'soundMixerNameOverride'>

const highestReel = (days: readonly DayWithCards[], isMeant: (card: DayCard) => boolean) =>
  Math.max(
    0,
    ...days.flatMap(({ cards }) =>
      cards.flatMap((card) => (isMeant(card) && Number.isFinite(card.reelNumber) ? card.reelNumber : [])),
    ),
  )

/** Reels count on over the days, for each camera by itself. */
export const nextReelForCamera = (days: readonly DayWithCards[] | undefined, letter: string): number =>
  letter ? highestReel(days ?? [], (card) => card.kind === 'camera' && card.cameraLetter === letter) + 1 : 1

export const nextSoundReel = (days: readonly DayWithCards[]): number =>
  highestReel(days, ({ kind }) => kind === 'sound') + 1

/** "A001", for sound "S001" */
export const cardLabelOf = (letter: string | null, reel: number): string =>
  `${letter ?? 'S'}${formatReel(reel)}`

/** Who mixes on that day. */
export const mixerOf = (day: Pick<Day, 'soundMixerNameOverride'>, { soundMixerName }: DataProject): string =>
  (day.soundMixerNameOverride || soundMixerName || '').trim()

/** A camera that two people add to one day apart from each other is one. */
export const newDayCamera = (
  { id, cameraPackages }: Pick<ShootingDay, 'id' | 'cameraPackages'>,
  letter: string,
  name: string,
): DayCamera => ({ id: sharedId(`${id} camera ${letter}`, cameraPackages), letter, name })

const card = (fields: Pick<DayCard, 'kind' | 'cameraLetter' | 'cameraName' | 'reelNumber'>): DayCard => ({
  id: generateId(),
  ...fields,
  cardLabel: cardLabelOf(fields.cameraLetter, fields.reelNumber),
  reelOverridden: false,
})

export const cameraCard = ({ letter, name }: DayCamera, days: readonly DayWithCards[]): DayCard =>
  card({
    kind: 'camera',
    cameraLetter: letter,
    cameraName: typeof name === 'string' ? name : null,
    reelNumber: nextReelForCamera(days, letter),
  })

export const soundCard = (days: readonly DayWithCards[]): DayCard =>
  card({ kind: 'sound', cameraLetter: null, cameraName: 'Sound', reelNumber: nextSoundReel(days) })

/** Another card with the label of a copied one: its camera has begun to count anew. */
export const cardLabeledLike = ({
  sizeGb: _size,
  sourcePath: _source,
  handedOff: _given,
  ...copied
}: DayCard): DayCard => ({
  ...copied,
  id: generateId(),
  reelOverridden: true,
})

interface CardSources {
  shootingDay: Day
  dataProject: DataProject
  priorShootingDays?: readonly DayWithCards[]
}

/** The cards of a day: one for each camera, and one for sound where somebody mixes. */
export function seedCards(sources: CardSources): DayCard[] {
  if (typeof sources !== 'object' || !sources) throw new Error('useCardsSeeder: sources must be an object')
  const { shootingDay, dataProject, priorShootingDays = [] } = sources
  if (!shootingDay) throw new Error('useCardsSeeder: shootingDay is required')
  if (!dataProject) throw new Error('useCardsSeeder: dataProject is required')
  const cameras = shootingDay.cameraPackages.filter(({ letter }) => isCameraLetter(letter))
  return [
    ...cameras.map((camera) => cameraCard(camera, priorShootingDays)),
    ...(mixerOf(shootingDay, dataProject) ? [soundCard(priorShootingDays)] : []),
  ]
}

/** Labels that another card of the production has too: their files could meet in one folder. */
export function repeatedLabels(days: readonly DayWithCards[]): ReadonlySet<string> {
  const seen = new Set<string>()
  const repeated = new Set<string>()
  for (const { cards } of days) {
    for (const { cardLabel } of cards) {
      const label = cardLabel.toLowerCase()
      if (seen.has(label)) repeated.add(label)
      seen.add(label)
    }
  }
  return repeated
}

/** The letters that no camera has; S is sound. */
export const freeLetters = (cameras: readonly Pick<DayCamera, 'letter'>[]): string[] =>
  [...'ABCDEFGHIJKLMNOPQRTUVWXYZ'].filter((letter) =>
    cameras.every((camera) => camera.letter.toUpperCase() !== letter),
  )

export const freeLetter = (cameras: readonly Pick<DayCamera, 'letter'>[]): string | undefined =>
  freeLetters(cameras)[0]
