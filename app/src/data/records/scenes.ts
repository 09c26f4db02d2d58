import { mapRecords, record, texts, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A scene of the script, or the hidden one that carries the moodboard of the whole project. */
export interface Scene {
  id: string
  project_id: string
  /** As printed in the script: "12", "12A". Each episode has a scene 1, so it names no scene by itself. */
  scene_number: string
  /** "INT. KITCHEN - DAY" */
  heading: string
  /** "INT.", "EXT.", "INT./EXT." */
  setting?: string
  /** "DAY", "NIGHT" */
  time_of_day?: string
  /** A `div` for each line, with `br`, `b`, `i`, `u` and `mark` in it: read into runs, never inserted as HTML. */
  body_text?: string
  /** Length in eighths of a script page. */
  page_eighths?: number
  /** Title beside the heading, such as "The varnish is still wet". */
  name?: string
  /** Names that the script gives in this scene. */
  characters?: string[]
  cast_ids?: string[]
  /** What the scene needs, by category, such as "props". */
  breakdown?: Readonly<Record<string, readonly string[]>>
  /** Minutes that a change into this scene takes. */
  setup_time_camera_mins?: number
  setup_time_lighting_mins?: number
  episode_id?: string | null
  /** Number of the episode in older scenes, read where `episode_id` is missing. */
  episode_number?: number
  /** Place among the project's scenes: keys are compared with `<`. */
  sort_index?: string
  /** The scene is no longer in the script, but somebody has worked on it. */
  is_omitted?: boolean
  deleted?: boolean
  created_at?: string
  updated_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    scenes: InState<typeof scenes>
  }
}

const fields = {
  setting: 'text',
  time_of_day: 'text',
  body_text: 'text',
  name: 'text',
  characters: 'texts',
  cast_ids: 'texts',
  page_eighths: 'number',
  setup_time_camera_mins: 'number',
  setup_time_lighting_mins: 'number',
  episode_number: 'number',
  sort_index: 'text',
} as const

/** What a scene needs was once a list of records with a name. */
function readBreakdown(stored: unknown): Scene['breakdown'] {
  const entries = Object.entries(record(stored))
  const read = entries.map(([category, elements]) => {
    const named = mapRecords<{ name?: string }>(elements, (element) => element).flatMap(
      ({ name }) => name || [],
    )
    return [category, named.length ? named : texts(elements)] as const
  })
  return read.every(([category, elements]) => record(stored)[category] === elements)
    ? (stored as Scene['breakdown'])
    : Object.fromEntries(read)
}

export const scenes = recordList<Scene>('scenes', {
  texts: { heading: 'line' },
  markup: ['body_text'],
  partOf: 'project_id',
  historyOf: ({ project_id }) => project_id,
  editedAt: 'updated_at',
  firstComes: ['episode_id', 'episode_number'],
  refersTo: { project_id: 'projects', cast_ids: 'characters', episode_id: 'episodes' },
  defaults: () => ({ setting: '', time_of_day: '', body_text: '', page_eighths: 0, episode_id: null }),
  read: (stored) => {
    const shaped = withShapes<Scene>(stored, fields)
    const { scene_number, heading } = withShapes(stored, { scene_number: 'text', heading: 'text' })
    return withFields(shaped, {
      scene_number: scene_number ?? '',
      heading: heading ?? '',
      ...(stored.breakdown && { breakdown: readBreakdown(stored.breakdown) }),
    })
  },
})
