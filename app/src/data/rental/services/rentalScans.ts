import { mirroredFiles } from '@/data/cloud-storage/mirroredFiles'
import { storageNames } from '@/shared/services/storageNames'

/** Scans of what was signed for a sub-rental: "<rental>/<scan>.<ending>". */
export const rentalScans = mirroredFiles(storageNames.folders.subrentals)
