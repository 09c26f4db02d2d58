import type { Project } from '@/types'
import type { Department } from './departments'

/** The shots of one scene on a day, in shooting order. */
export interface SceneGroup {
  /** "unassigned" for shots without a scene. */
  sceneNumber: string
  heading?: string
  shots?: readonly { expected_duration_secs?: number }[]
  /** When the scene is shot, in minutes after the call, as the day is planned. */
  span?: { from: number; to: number; worked: number }
  location?: string
  /** The place of the project to which the scene is linked. */
  placeId?: string
  castNames?: readonly string[]
  episode_id?: string
  /** What has to be there, by category ("props"), each with its name. */
  breakdown?: Readonly<Record<string, readonly string[]>>
}

/** A character who is needed on a day. */
export interface RequiredCast {
  id: string
  name: string
  actor?: string
  dietary?: unknown
  /** What was noted of them for that day. */
  note?: string
}

export interface Episode {
  id: string
  number?: number | string
  name?: string
}

/** Who has to be there before everybody else, and when. */
export type EarlyCall = readonly [department: Department, time: string]

type Plan = Pick<Project, 'id'>

/** What the shot list knows of a day. Without one people write scenes and cast on the sheet itself. */
export interface DayPlan {
  getScenesForDate: (project: Plan, date: string) => readonly SceneGroup[]
  getRequiredCastForDate: (project: Plan, date: string) => readonly RequiredCast[]
  getEpisodes: (project: Plan) => readonly Episode[]
  /** Who has to be there before the call, so that the first shot of the day is ready by then. */
  getEarlyCalls: (project: Plan, date: string, crewCall: string) => readonly EarlyCall[]
}
