import { mapList, rowsOf, withShapes } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** What somebody writes about a take, each as it was typed. */
export interface TakeTexts {
  /** The shooting day, "YYYY-MM-DD". */
  date?: string
  /** A camera letter, trimmed and in capitals. */
  camera?: string
  roll?: string
  scene?: string
  slate?: string
  take?: string
  clip?: string
  lens?: string
  tStop?: string
  filter?: string
  nd?: string
  frameRate?: string
  shutter?: string
  iso?: string
  whiteBalance?: string
  tint?: string
  timecodeIn?: string
  timecodeOut?: string
  media?: string
  notes?: string
}

/** What was written about one take of one camera. */
export interface CameraLogRow extends TakeTexts {
  id: string
  /** ISO 8601 */
  createdAt?: string
  /** The director wants this take. */
  circled?: boolean
}

/** Which columns a person sees, and where: it stays when another version of the project is applied. */
export interface CameraLogView {
  order?: string[]
  visible?: string[]
}

declare module '@/types/project' {
  interface ProjectSections {
    cameraLogs?: CameraLogRow[]
    cameraLogView?: CameraLogView
  }
}

const shapes = {
  createdAt: 'text',
  date: 'text',
  camera: 'text',
  roll: 'text',
  scene: 'text',
  slate: 'text',
  take: 'text',
  clip: 'text',
  lens: 'text',
  tStop: 'text',
  filter: 'text',
  nd: 'text',
  frameRate: 'text',
  shutter: 'text',
  iso: 'text',
  whiteBalance: 'text',
  tint: 'text',
  timecodeIn: 'text',
  timecodeOut: 'text',
  media: 'text',
  notes: 'text',
} as const satisfies { [Field in Exclude<keyof CameraLogRow, 'id' | 'circled'>]: 'text' }

export const cameraLogs = projectSection('cameraLogs', {
  read: (stored) => mapList(rowsOf<CameraLogRow>(stored), (row) => withShapes(row, shapes)),
  isLong: true,
})
export const cameraLogView = projectSection('cameraLogView')
