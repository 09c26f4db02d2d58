import { markedDay } from '@/data/projects'
import { nameOf, oneOf, record, withFields, withRowIds, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

export const shotStatuses = ['planned', 'completed', 'omitted'] as const
export type ShotStatus = (typeof shotStatuses)[number]

/** A picture or video of a shot: a frame of its storyboard. */
export interface MediaAsset {
  id: string
  /** "{OPFS}:images/…", or its address in the cloud once it is there. */
  url: string
  type?: 'image' | 'video'
  name?: string
  pendingBlobKey?: string
  pendingClientToken?: string
}

/** What a shot needs beside its camera and its lens. */
export interface ShotEquipment {
  id?: string
  name: string
  deviceId?: string | null
  qty?: number
}

/** A camera setup, or a block of the schedule that is none, such as lunch. */
export interface Shot {
  id: string
  project_id: string
  /** The scene in which the shot is. */
  scene_id?: string | null
  /** A copy of the scene's number, which decides only where `scene_id` is missing. */
  scene_number: string
  /** What stands on the slate: "3", "C", or "3.2" for a sub-shot. */
  shot_number: string
  /** Place among the shots: keys are compared with `<`. A sub-shot has its parent's key, a point and three digits. */
  sort_index: string
  /** Number of the shooting day, from 1; null where the shot has none. */
  shoot_day?: number | null
  /** Which day `shoot_day` means: see `readDayMarks`. */
  _day?: string
  is_padding_block?: boolean
  /** "scene_change" for a block between two scenes; else "lunch", "move", "wrap" or "other". */
  padding_type?: string
  expected_duration_secs?: number
  /** A shot without a status is planned. */
  shot_status?: ShotStatus
  completed_at?: string
  is_optional?: boolean
  /** The shot with which this one is taken: it needs no time of its own. */
  linked_to_shot_id?: string | null
  deleted?: boolean
  shot_type?: string
  /** "WS", "CU", "OTS" */
  shot_size?: string
  camera_angle?: string
  movement?: string
  /** What happens in the shot; for a block, its name. */
  action_description?: string
  notes?: string
  time_of_day?: string
  /** A camera package of the project. */
  camera_gear_id?: string | null
  /** A lens of the project. */
  lens_gear_id?: string | null
  equipment?: ShotEquipment[]
  setup_time_camera_mins?: number
  setup_time_lighting_mins?: number
  setup_time_other_mins?: number
  cast_ids?: string[]
  /** Values of the project's own columns, by the column's id. */
  custom_fields?: Readonly<Record<string, unknown>>
  media_assets?: MediaAsset[]
  special_setup_id?: string | null
  setup_label?: string
  is_subshot?: boolean
  parent_shot_id?: string | null
  created_at?: string
  updated_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    shots: InState<typeof shots>
  }
}

/**
 * To number the days anew, or to move one, is not to put a shot on another one: where the other side has done that, its day
 * counts, and nobody is asked about two numbers. A shot that goes with its day doesn't count as edited.
 */
function keepChosenDay(mine: Shot, theirs: Shot, common: Shot | undefined): [Shot, Shot] {
  const was = common && markedDay(common)
  const isThere = (side: Shot) => markedDay(side) === was
  const isEdited = (side: Shot) => side.updated_at !== common?.updated_at
  const unlessNumbered = (side: Shot, other: Shot): Shot =>
    was && !isThere(other) && (isThere(side) || (isEdited(other) && !isEdited(side)))
      ? { ...side, shoot_day: common.shoot_day, _day: common._day }
      : side
  return [unlessNumbered(mine, theirs), unlessNumbered(theirs, mine)]
}

/** Each thing with an id, so that two people who add some to one shot each keep theirs. */
export const withEquipmentIds = (equipment: ShotEquipment[]): ShotEquipment[] =>
  withRowIds(equipment, ({ name }) => `needs ${nameOf(name).toLowerCase()}`)

const fields = {
  _day: 'text',
  padding_type: 'text',
  completed_at: 'text',
  shot_type: 'text',
  shot_size: 'text',
  camera_angle: 'text',
  movement: 'text',
  action_description: 'text',
  notes: 'text',
  time_of_day: 'text',
  setup_label: 'text',
  shoot_day: 'number',
  expected_duration_secs: 'number',
  setup_time_camera_mins: 'number',
  setup_time_lighting_mins: 'number',
  setup_time_other_mins: 'number',
  cast_ids: 'texts',
  media_assets: 'records',
  equipment: 'records',
} as const

export const shots = recordList<Shot>('shots', {
  bookkeeping: ['completed_at', 'shot_number'],
  keepApart: keepChosenDay,
  partOf: 'project_id',
  historyOf: ({ project_id }) => project_id,
  editedAt: 'updated_at',
  refersTo: {
    project_id: 'projects',
    scene_id: 'scenes',
    cast_ids: 'characters',
    parent_shot_id: 'shots',
    linked_to_shot_id: 'shots',
    deviceId: 'deviceLibrary',
    // These name rows of the project:
    camera_gear_id: null,
    lens_gear_id: null,
    special_setup_id: null,
  },
  read: (stored) => {
    const { scene_number, shot_number, sort_index } = withShapes(stored, {
      scene_number: 'text',
      shot_number: 'text',
      sort_index: 'text',
    })
    const shot = withShapes<Shot>(stored, fields)
    return withFields(shot, {
      scene_number: scene_number ?? '',
      shot_number: shot_number ?? '',
      sort_index: sort_index ?? '',
      ...(shot.equipment && { equipment: withEquipmentIds(shot.equipment) }),
      ...(stored.shot_status && { shot_status: oneOf(stored.shot_status, shotStatuses, 'planned') }),
      ...(stored.custom_fields && { custom_fields: record(stored.custom_fields) }),
    })
  },
})
