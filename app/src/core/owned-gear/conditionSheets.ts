import type { Changes } from '@/data/changes'
import { mirroredFiles } from '@/data/cloud-storage/mirroredFiles'
import { approveVersion, rejectVersion } from '@/data/owned-gear'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { reportWarn } from '@/shared/services/logger'
import { readPrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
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

const sheetFiles = mirroredFiles(storageNames.folders.conditionSheets)

/** Takes the scan out of the record, which is read at each start: it lies beside it, and in the cloud. */
export async function keepSheetScan(itemId: string, { id, mergedScanDataUrl }: ScratchSheetVersion) {
  if (!mergedScanDataUrl) return
  try {
    const bytes = Uint8Array.from(atob(mergedScanDataUrl.split(',')[1] ?? ''), (letter) =>
      letter.charCodeAt(0),
    )
    const scan = new Blob([bytes], { type: 'image/jpeg' })
    const mergedScanUrl = await sheetFiles.keep(id, 'scan.jpg', scan)
    updateOwnedGear([itemId], (item) => ({
      ...item,
      scratch_sheet_versions: (item.scratch_sheet_versions ?? []).map((sheet) =>
        sheet.id === id ? { ...sheet, mergedScanDataUrl: null, mergedScanUrl } : sheet,
      ),
    }))
    await sheetFiles.send(mergedScanUrl)
  } catch (error) {
    // The scan stays in the record, which is heavier, but nothing is lost.
    reportWarn({
      message: 'The scan of a condition sheet stays in its record',
      error,
      source: 'keepSheetScan',
    })
  }
}

/** Adds the picture of its scan to a sheet, for a paper that shows it. */
export async function withSheetScan<Sheet extends ScratchSheetVersion | undefined>(
  sheet: Sheet,
): Promise<Sheet> {
  const path = sheet?.mergedScanDataUrl ? null : sheetFiles.pathOf(sheet?.mergedScanUrl)
  const file = path && (await readPrivateFile(path).catch(() => null))
  return file ? { ...sheet, mergedScanDataUrl: await readBlobAsDataUrl(file) } : sheet
}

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
