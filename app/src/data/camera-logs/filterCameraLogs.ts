import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { cameraLogColumns } from './cameraLogColumns'
import { cameraKey } from './cameraLogLogic'

export interface CameraLogFilter {
  /** Words that stand anywhere in the take. */
  query: string
  /** A camera letter; empty for all. */
  camera: string
  onlyCircled: boolean
}

export const noCameraLogFilter: CameraLogFilter = { query: '', camera: '', onlyCircled: false }

/** The takes that fit all of it; the very same list where nothing is asked. */
export function filterCameraLogs(
  rows: CameraLogRow[],
  { query, camera, onlyCircled }: CameraLogFilter,
): CameraLogRow[] {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean)
  if (!words.length && !camera && !onlyCircled) return rows
  return rows.filter((row) => {
    if (onlyCircled && !row.circled) return false
    if (camera && cameraKey(row.camera) !== camera) return false
    const said = cameraLogColumns
      .map(({ id }) => (id === 'circled' ? '' : row[id]))
      .join('\n')
      .toLowerCase()
    return words.every((word) => said.includes(word))
  })
}
