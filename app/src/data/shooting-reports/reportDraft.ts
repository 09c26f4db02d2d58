import { list, record, text, trimmedText } from '@/shared/utils/shape'
import { freeLetter, isCameraLetter } from '../data-management'
import type { DayCamera, DayCard, DayCrew, ShootingDay, SoundReport } from '../records/shootingDays'

/** A shooting day as its report is written. */
export interface ShootingReportDraft {
  date: string
  unit: string
  location: string
  notes: string
  soundMixerNameOverride: string
  crew: DayCrew
  soundReport: SoundReport
  cameraPackages: DayCamera[]
  cards: DayCard[]
}

type ReportPatch = Pick<
  ShootingDay,
  | 'unit'
  | 'location'
  | 'notes'
  | 'soundMixerNameOverride'
  | 'crew'
  | 'soundReport'
  | 'cameraPackages'
  | 'cards'
>

export function shootingDayToDraft(day: ShootingDay | null | undefined): ShootingReportDraft {
  const stored = record(day)
  return {
    date: text(stored.date),
    unit: text(stored.unit),
    location: text(stored.location),
    notes: text(stored.notes),
    soundMixerNameOverride: text(stored.soundMixerNameOverride),
    crew: { ...record(stored.crew) },
    soundReport: { ...record(stored.soundReport) },
    cameraPackages: list(stored.cameraPackages),
    cards: list(stored.cards),
  }
}

/** Each camera with a letter and a name. Without a letter it takes the next free one: the cards of A are not its own. */
function withLetters(cameras: readonly DayCamera[]): DayCamera[] {
  const letterOf = ({ letter }: DayCamera) => trimmedText(letter).toUpperCase().slice(0, 1)
  const named = cameras.map((camera) => ({ ...camera, letter: letterOf(camera) }))
  for (const camera of named) {
    if (!isCameraLetter(camera.letter)) camera.letter = freeLetter(named) ?? ''
  }
  return named.map((camera) => ({ ...camera, name: trimmedText(camera.name) ? camera.name : camera.letter }))
}

/** What a draft means for the record. The date stays: folders and reels follow from it. */
export const draftToShootingDayPatch = (draft: ShootingReportDraft): ReportPatch => ({
  unit: draft.unit || null,
  location: draft.location || null,
  notes: draft.notes || null,
  soundMixerNameOverride: draft.soundMixerNameOverride || null,
  crew: draft.crew,
  soundReport: draft.soundReport,
  cameraPackages: withLetters(draft.cameraPackages),
  cards: draft.cards.map((card) => ({
    ...card,
    cardLabel: trimmedText(card.cardLabel)
      ? card.cardLabel
      : `${card.cameraLetter || 'X'}${card.reelNumber || 1}`,
  })),
})

/** "A033", "A_0007_1ABC" and "A007R1AB" begin with letter and reel; others, such as "Card 7", end with it. */
const reelOf = (label: string) =>
  (/^[a-z][ _-]?(\d{1,6})(?!\d)/i.exec(label) ?? /(\d{1,6})$/.exec(label))?.[1]

/** Reels go on from the number that stands on the card. */
export function withLabel(card: DayCard, label: string): DayCard {
  const cardLabel = label.replace(/\p{C}/gu, '')
  const reel = Number(reelOf(cardLabel))
  return { ...card, cardLabel, ...(reel > 0 && { reelNumber: reel, reelOverridden: true }) }
}

/** Gives a camera another letter, and its cards, which would otherwise belong to no camera. */
export const withLetter = (
  { cameraPackages, cards }: Pick<ShootingReportDraft, 'cameraPackages' | 'cards'>,
  { id, letter: before }: DayCamera,
  letter: string,
) => ({
  cameraPackages: cameraPackages.map((camera) => (camera.id === id ? { ...camera, letter } : camera)),
  cards: cards.map((card) => (isCardOf(card, before) ? { ...card, cameraLetter: letter } : card)),
})

export const isCardOf = ({ kind, cameraLetter }: DayCard, letter: string): boolean =>
  kind === 'camera' && text(cameraLetter).toUpperCase() === letter.toUpperCase()
