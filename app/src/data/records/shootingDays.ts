import { mapRecords, record, withFields, withRowIds, withShapes } from '@/shared/utils/shape'
import { withAllNotes } from '../allNotes'
import type { cameraSettings, soundReportTexts } from '../data-management'
import { latestNote } from '../latestNote'
import { type InState, recordList } from '../recordKind'

/** Settings of a camera as people noted them, units included. */
export type CameraMetadata = Partial<Record<(typeof cameraSettings)[number] | 'notes', string>>

export interface CameraTimecode {
  tcStart?: string
  tcEnd?: string
  fps?: string
  dropFrame?: boolean | null
  syncMethod?: string
  syncSource?: string
}

export interface DayCamera {
  id: string
  /** A capital from A to Z; S is sound. */
  letter: string
  name: string
  /** The camera package of the project that this camera was taken from. */
  packageRef?: string
  metadata?: CameraMetadata
  timecode?: CameraTimecode | null
}

/** An episode of the project, or one that only this day knows. */
export interface DayEpisode {
  id: string
  name: string
}

export interface DayCard {
  id: string
  kind: 'camera' | 'sound'
  cameraLetter: string | null
  cameraName: string | null
  /** "A001", as it stands on the card. */
  cardLabel: string
  reelNumber: number
  /** Somebody typed the number of the reel. */
  reelOverridden: boolean
  /** Size in gigabytes of 10⁹ bytes. */
  sizeGb?: number
  sourcePath?: string
  codec?: string
  /** The label under which another application was last given the card to copy. */
  handedOff?: { label: string; at: string; place?: CardPlace }
}

/** The folder of a card below the root of each drive, and the names that the card had when it got that. */
export interface CardPlace extends Pick<DayCard, 'cardLabel' | 'reelNumber'> {
  folder: readonly string[]
}

export interface DayCrew {
  dop?: string
  dit?: string
  operator?: string
  ac1?: string
  ac2?: string
}

export interface SoundTrack {
  id: string
  label?: string
  routing?: string
}

export interface SoundReport extends Partial<Record<(typeof soundReportTexts)[number], string>> {
  dropFrame?: boolean | null
  tracks?: SoundTrack[]
}

/** A report that others can open by its address. */
export interface SentReport {
  url: string
  /** ISO 8601 */
  at: string
  /** Mark of what the report said: once the day has another one, it was edited since. */
  state: string
}

/** A shooting day with its cards. It is also the camera and sound department's report of that day. */
export interface ShootingDay {
  id: string
  dataProjectId: string
  /** "YYYY-MM-DD" */
  date: string
  shootDayNumber: number
  templateId?: string | null
  soundMixerNameOverride?: string | null
  /** The folder on each drive below which those of the day stand; it may hold placeholders. */
  targetSubfolder?: string | null
  cameraPackages: DayCamera[]
  /** The cameras that the project had when the day began: what has changed since reaches the next one. */
  plannedCameras?: DayCamera[] | null
  /** Where the day was to be shot when it began. */
  plannedLocation?: string | null
  episodes: DayEpisode[]
  cards: DayCard[]
  unit?: string | null
  location?: string | null
  notes?: string | null
  crew: DayCrew
  soundReport?: SoundReport | null
  sentReport?: SentReport | null
  deletedAt?: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    shootingDays: InState<typeof shootingDays>
  }
}

const shapes = {
  date: 'text',
  unit: 'text',
  location: 'text',
  notes: 'text',
  soundMixerNameOverride: 'text',
  targetSubfolder: 'text',
  shootDayNumber: 'number',
} as const

const readCard = (card: DayCard): DayCard =>
  withShapes(card, { cardLabel: 'text', reelNumber: 'number', sizeGb: 'number' })

const readSound = (report: SoundReport): SoundReport =>
  report.tracks
    ? withFields(report, { tracks: withRowIds(mapRecords(report.tracks, (track) => track)) })
    : report

export const shootingDays = recordList<ShootingDay>('shootingDays', {
  goesWith: { by: ['dataProjectId'], isCopied: true, isPast: true },
  hasNoTrash: true,
  unasked: ['handedOff', 'sentReport', 'plannedCameras', 'plannedLocation'],
  recount: (merged, sides) =>
    // Each device that began the day by itself noted when.
    withFields(
      new Set(sides.map(({ createdAt }) => createdAt)).size > 1 ? withAllNotes(merged, sides) : merged,
      {
        sentReport: latestNote(
          merged.sentReport,
          sides.map(({ sentReport }) => sentReport),
        ),
      },
    ),
  refersTo: { dataProjectId: 'dataProjects', templateId: 'folderTemplates' },
  texts: {
    unit: 'line',
    soundMixerNameOverride: 'line',
    targetSubfolder: 'line',
    cardLabel: 'line',
    dop: 'line',
    dit: 'line',
    operator: 'line',
    ac1: 'line',
    ac2: 'line',
    routing: 'line',
  },
  defaults: () => ({ cameraPackages: [], episodes: [], cards: [], crew: {}, deletedAt: null }),
  read: (stored) =>
    withFields(withShapes(stored, shapes), {
      cameraPackages: withRowIds(
        mapRecords<DayCamera>(stored.cameraPackages, (camera) => camera),
        ({ packageRef, letter }) => packageRef || letter,
      ),
      episodes: withRowIds(mapRecords<DayEpisode>(stored.episodes, (episode) => episode)),
      cards: withRowIds(mapRecords<DayCard>(stored.cards, readCard)),
      ...(stored.plannedCameras && {
        plannedCameras: mapRecords<DayCamera>(stored.plannedCameras, (camera) => camera),
      }),
      crew: record(stored.crew) as DayCrew,
      ...(stored.soundReport && { soundReport: readSound(record(stored.soundReport) as SoundReport) }),
    }),
})
