/*
 * Turns a stored shooting day and its production into the plain contents of a report. Fields pass
 * through the shape helpers, so gaps come out as empty text, null or empty lists. The cards are
 * filtered once and then dealt out by kind: camera cards go to the camera with the same letter,
 * sound cards to a list of their own. A camera card whose letter no camera has appears nowhere in
 * the result.
 */
import { isRecord } from '@/shared/utils/plain'
import { list, numberOrNull, record, text } from '@/shared/utils/shape'
import type { DataProject } from '../records/dataProjects'
import type {
  CameraMetadata,
  CameraTimecode,
  DayCamera,
  DayCard,
  DayCrew,
  ShootingDay,
  SoundReport,
} from '../records/shootingDays'

export interface ReportCard {
  reel: string
  /** The size in gigabytes. */
  sizeGb: number | null
  sourcePath: string
  codec: string
}

export interface ReportCamera {
  letter: string
  name: string
  metadata: CameraMetadata
  timecode: CameraTimecode | null
  cards: ReportCard[]
}

/** What stands in the report of a shooting day. */
export interface SdrInput {
  id: string
  projectName: string
  /** The production company, below the name. */
  client: string
  date: string
  shootDay: number | null
  unit: string
  location: string
  /** Printed behind the date; empty for none. */
  timezone: string
  crew: DayCrew & { soundMixer: string }
  episodes: readonly (string | { number?: string | number; name?: string })[]
  cameras: ReportCamera[]
  sound: SoundReport | null
  soundCards: ReportCard[]
  notes: string
}

interface SdrOptions {
  projectName?: string | undefined
  client?: string | undefined
  timezone?: string | undefined
}

/**
 * The card's label becomes the reel, and a size that is no number, such as "much", becomes null.
 */
const reportCard = (card: DayCard): ReportCard => ({
  reel: text(card.cardLabel),
  sizeGb: numberOrNull(card.sizeGb),
  sourcePath: text(card.sourcePath),
  codec: text(card.codec),
})

/**
 * Used for comparing only: the report prints the camera's letter as it was stored. Two missing
 * letters are equal, so a camera without one gets the camera cards without one.
 */
const letterOf = (letter: unknown) => text(letter).toUpperCase()

/** A report's contents. Whatever is missing or malformed reads as empty: a report can always be made. */
export function sessionToSdrInput(
  day: ShootingDay | null | undefined,
  dataProject?: DataProject | null,
  { projectName, client, timezone }: SdrOptions = {},
): SdrInput {
  const { id, date, shootDayNumber, unit, location, notes, ...rest } = record(day) as Partial<ShootingDay>
  const production = record(dataProject) as Partial<DataProject>
  // Entries that are no records go first, since the filters below destructure each card and would
  // throw on null.
  const cards = list<DayCard>(rest.cards).filter(isRecord)
  // An empty projectName falls back to the production's name, while an empty client or timezone
  // stays empty. The sound mixer comes after the crew's fields and so replaces one found there.
  return {
    id: text(id),
    projectName: projectName || text(production.name),
    client: client ?? '',
    date: text(date),
    shootDay: shootDayNumber ?? null,
    unit: text(unit),
    location: text(location),
    timezone: timezone ?? '',
    crew: {
      ...(record(rest.crew) as DayCrew),
      soundMixer: text(rest.soundMixerNameOverride) || text(production.soundMixerName),
    },
    episodes: list<SdrInput['episodes'][number]>(rest.episodes),
    cameras: list<DayCamera>(rest.cameraPackages)
      .filter(isRecord)
      .map(({ letter, name, metadata, timecode }) => ({
        letter: text(letter),
        name: text(name),
        metadata: record(metadata) as CameraMetadata,
        timecode: timecode ?? null,
        // A letter that came in small is the same camera.
        cards: cards
          .filter(
            ({ kind, cameraLetter }) => kind === 'camera' && letterOf(cameraLetter) === letterOf(letter),
          )
          .map(reportCard),
      })),
    sound: rest.soundReport ?? null,
    soundCards: cards.filter(({ kind }) => kind === 'sound').map(reportCard),
    notes: text(notes),
  }
}
