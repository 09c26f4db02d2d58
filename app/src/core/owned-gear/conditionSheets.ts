import type { Changes } from '@/data/changes'
import { approveVersion, rejectVersion } from '@/data/owned-gear'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { updateOwnedGear } from '.'

/** Adds a condition sheet. Its parent comes along where it was read from the single sheet of older versions. */
export const addConditionSheet = (
  itemId: string,
  sheet: ScratchSheetVersion,
  parent?: ScratchSheetVersion | null,
): Changes =>
  updateOwnedGear([itemId], (item) => {
    const known = item.scratch_sheet_versions ?? []
    const isNew = parent && !known.some(({ id }) => id === parent.id)
    return { ...item, scratch_sheet_versions: [...known, ...(isNew ? [parent] : []), sheet] }
  })

/** Approves a submitted sheet, or rejects it with the reason. What was reviewed on another device stays as it is. */
export const reviewConditionSheet = (
  itemId: string,
  sheetId: string,
  { uid, rejection }: { uid: string; rejection?: string },
): Changes =>
  updateOwnedGear([itemId], (item) => ({
    ...item,
    scratch_sheet_versions: (item.scratch_sheet_versions ?? []).map((sheet) => {
      if (sheet.id !== sheetId || sheet.status !== 'submitted') return sheet
      return rejection === undefined ? approveVersion(sheet, uid) : rejectVersion(sheet, uid, rejection)
    }),
  }))
