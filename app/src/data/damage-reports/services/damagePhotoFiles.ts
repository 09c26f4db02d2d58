import { mirroredFiles } from '@/data/cloud-storage/mirroredFiles'
import { storageNames } from '@/shared/services/storageNames'

/** Photos of a report: "<report>/<photo>.webp". */
export const damagePhotoFiles = mirroredFiles(storageNames.folders.damageReports)

export const photoDeletionKind = 'damage-photo-delete'
/** Uploads, with the id of a report, those of its photos that only lie here. */
export const photoUploadKind = 'damage-photos-upload'
