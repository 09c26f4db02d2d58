import type { BreakdownElement } from '@/data/preproduction'

export const shotPaperKinds = [
  'shotlist',
  'schedule',
  'script',
  'breakdown',
  'floorplan_shotlist',
  'floorplan_only',
] as const
export type ShotPaperKind = (typeof shotPaperKinds)[number]

export interface PrintedShot {
  number: string
  isSub?: boolean
  text: string
  /** "WS · Eye Level · Static" */
  how: string
  camera?: { letter: string; color: string }
  lens?: string
  gear?: string
  cast?: string
  minutes?: number
  /** "08:55", in schedules. */
  time?: string
  notes?: string
  /** Names one of the paper's pictures. */
  frame?: string
  /** The project's own columns, in their order. */
  own?: readonly string[]
}

export interface PrintedScene {
  id: string
  number: string
  heading: string
  name?: string
  /** The colour of the scene's strip: "#ffdb5c". */
  color: string
  /** "09:00 – 10:40" */
  time?: string
  /** "about 1 h 30": how long the scene takes in schedules, with its set-ups. */
  length?: string
  /** "1 3/8" */
  pages?: string
  cast?: string
  /** The script's markup. */
  body?: string
  shots: readonly PrintedShot[]
}

/** A block of the schedule, such as lunch. */
export interface PrintedBlock {
  time: string
  name: string
  length: string
}

export interface PrintedDay {
  title: string
  /** Call, wrap, place and the departments' times. */
  facts: readonly { label: string; value: string }[]
  entries: readonly (PrintedScene | PrintedBlock)[]
}

export interface PrintedPlan {
  name: string
  /** Names one of the paper's pictures; where the page could not make one there is a drawing. */
  picture?: string
  svg?: string
  sceneIds: readonly string[]
  /** The lamps, each with its symbol as a drawing. */
  patch?: { heads: readonly string[]; rows: readonly { symbol: string; cells: readonly string[] }[] }
}

/** JPEGs by name. They go to the worker as files: copying long texts would block the page. */
export type PaperPictures = Record<string, Blob>

/** Everything that one of the papers of preproduction needs. */
export interface ShotPaper {
  kind: ShotPaperKind
  project: string
  client?: string
  /** What part of the project it is: "Day 14". */
  mark?: string
  isLandscape?: boolean
  /** Neither fills nor colours. */
  isLowInk?: boolean
  shows: { frames: boolean; camera: boolean; cast: boolean; times: boolean; notes: boolean; text: boolean }
  ownColumns?: readonly string[]
  scenes: readonly PrintedScene[]
  days?: readonly PrintedDay[]
  breakdown?: readonly { label: string; elements: readonly BreakdownElement[] }[]
  plans?: readonly PrintedPlan[]
  pictures?: PaperPictures
  /** How many pictures stand nowhere on the paper, since this device doesn't have them. */
  missing?: number
}
