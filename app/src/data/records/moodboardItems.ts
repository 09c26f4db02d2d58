import { numberOrNull, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A picture, link or note on a moodboard. */
export interface MoodboardItem {
  id: string
  project_id: string
  /** The scene whose moodboard it lies on. A hidden scene carries the one of the whole project. */
  scene_id: string
  type: 'image' | 'link' | 'note'
  /** Place and size are in canvas units. */
  x: number
  y: number
  width?: number
  height?: number
  /** Degrees. */
  rotation?: number
  /** False hides the item, also in print. */
  visible?: boolean
  /** Order of the items: the last one lies on top. */
  sort_index?: string
  /** "{OPFS}:images/…", or its address in the cloud. */
  image?: string
  pendingBlobKey?: string
  pendingClientToken?: string
  linkUrl?: string
  /** "youtube", "vimeo" or another kind of page. */
  embedType?: string
  thumbnailUrl?: string
  linkTitle?: string
  linkDomain?: string
  caption?: string
  comment?: string
  deleted?: boolean
  created_at?: string
  updated_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    moodboardItems: InState<typeof moodboardItems>
  }
}

const fields = {
  sort_index: 'text',
  image: 'text',
  linkUrl: 'text',
  embedType: 'text',
  thumbnailUrl: 'text',
  linkTitle: 'text',
  linkDomain: 'text',
  caption: 'text',
  comment: 'text',
} as const

export const moodboardItems = recordList<MoodboardItem>('moodboardItems', {
  texts: { comment: 'lines' },
  partOf: 'project_id',
  historyOf: ({ project_id }) => project_id,
  editedAt: 'updated_at',
  placing: ['x', 'y', 'rotation', 'width', 'height'],
  refersTo: { project_id: 'projects', scene_id: 'scenes' },
  read: (stored) =>
    withFields(withShapes<MoodboardItem>(stored, fields), {
      x: numberOrNull(stored.x) ?? 0,
      y: numberOrNull(stored.y) ?? 0,
    }),
})
