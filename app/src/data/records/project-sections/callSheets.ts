import { isRecord } from '@/shared/utils/plain'
import { list, mapList, recordsAsList, rowsOf, withFields } from '../../normalizers/shape'
import { projectSection } from '../../recordSection'

/** What a call sheet said when it was written. */
export interface CallSheetSnapshot {
  crew: unknown[]
  locations: unknown[]
  hotels: unknown[]
  vehicles: unknown[]
  gearList: unknown[]
}

export interface CallSheet {
  id: string
  snapshot?: CallSheetSnapshot
}

declare module '@/types/project' {
  interface ProjectSections {
    callSheets?: CallSheet[]
  }
}

function readSnapshot(snapshot: CallSheetSnapshot): CallSheetSnapshot {
  const { crew, locations, hotels, vehicles, gearList } = snapshot
  return withFields(snapshot, {
    crew: list(crew),
    locations: list(locations),
    hotels: list(hotels),
    vehicles: list(vehicles),
    gearList: list(gearList),
  })
}

export const readCallSheets = (stored: unknown): CallSheet[] =>
  mapList(rowsOf<CallSheet>(recordsAsList(stored)), (sheet) =>
    isRecord(sheet.snapshot) ? withFields(sheet, { snapshot: readSnapshot(sheet.snapshot) }) : sheet,
  )

export const callSheets = projectSection('callSheets', { read: readCallSheets })
