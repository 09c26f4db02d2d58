import type { CameraLogRow, CameraLogView } from '@/data/records/project-sections/cameraLogs'
import { list, record } from '@/shared/utils/shape'

export type ColumnId = Exclude<keyof CameraLogRow, 'id' | 'createdAt'>

export interface CameraLogColumn {
  id: ColumnId
  /** The English name; the dictionary has it under `cameraLogs.columns.` and the id. */
  label: string
  defaultVisible: boolean
}

const column = (id: ColumnId, label: string, defaultVisible = true): CameraLogColumn => ({
  id,
  label,
  defaultVisible,
})

/** One for each field of a take. The day heads its group, so it needs no column at first. */
export const cameraLogColumns: readonly CameraLogColumn[] = [
  column('date', 'Date', false),
  column('camera', 'Camera'),
  column('roll', 'Roll'),
  column('scene', 'Scene'),
  column('slate', 'Slate'),
  column('take', 'Take'),
  column('circled', 'Circled'),
  column('clip', 'Clip'),
  column('lens', 'Lens'),
  column('tStop', 'Stop'),
  column('filter', 'Filter'),
  column('nd', 'ND'),
  column('frameRate', 'fps'),
  column('shutter', 'Shutter', false),
  column('iso', 'EI'),
  column('whiteBalance', 'WB'),
  column('tint', 'Tint', false),
  column('timecodeIn', 'TC in', false),
  column('timecodeOut', 'TC out', false),
  column('media', 'Media', false),
  column('notes', 'Notes'),
]

const columnById: ReadonlyMap<unknown, CameraLogColumn> = new Map(
  cameraLogColumns.map((known) => [known.id, known]),
)

export interface ShownColumn extends CameraLogColumn {
  visible: boolean
}

/** All columns in the person's order; those that are newer than their choice stand at the end. */
export function resolveCameraLogColumns(view: CameraLogView | null | undefined): ShownColumn[] {
  const { order, visible } = record(view)
  const chosen = list(order).flatMap((id) => columnById.get(id) ?? [])
  const shown = Array.isArray(visible) ? new Set<unknown>(visible) : null
  return [...new Set([...chosen, ...cameraLogColumns])].map((known) => ({
    ...known,
    visible: shown ? shown.has(known.id) : known.defaultVisible,
  }))
}
