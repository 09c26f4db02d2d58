import { getCurrentUid } from '@/data/auth'
import { damagePhotoFiles, photoUploadKind } from '@/data/damage-reports/services/damagePhotoFiles'
import {
  damageReportPhotoService,
  hasWaitingPhotos,
  keepDamagePhoto,
  uploadPendingDamagePhotos,
} from '@/data/damage-reports/services/damageReportPhotoService'
import { type DamageReport, type DamageReportPhoto, damageReports } from '@/data/records/damageReports'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { reportWarn } from '@/shared/services/logger'
import { readStoredFile } from '@/shared/services/privateFiles'
import { getRecord, getRecords, updateRecord } from '../records'
import { editDamageReport } from './damageReports'

const apart = { isAutomatic: true }

export type DamagePhotoProblem = 'unreadable' | 'notKept'

/** Keeps photos with their report, and sends them once the cloud can be had. Answers what went wrong with which file. */
export async function addDamagePhotos(
  reportId: string,
  files: readonly File[],
): Promise<{ name: string; problem: DamagePhotoProblem }[]> {
  const problems: { name: string; problem: DamagePhotoProblem }[] = []
  for (const file of files) {
    try {
      const photo = await keepDamagePhoto(file, reportId)
      const report = editDamageReport(reportId, ({ photos = [] }) => ({ photos: [...photos, photo] }))
      // The report was deleted or handed in meanwhile.
      if (!report?.photos?.includes(photo)) await damagePhotoFiles.drop(photo.path)
    } catch (error) {
      reportWarn({ message: 'A photo of damage was not kept', error, source: 'addDamagePhotos' })
      problems.push({ name: file.name, problem: error instanceof TypeError ? 'unreadable' : 'notKept' })
    }
  }
  await queueDamagePhotos(reportId)
  return problems
}

/** Queues the photos of a report. Without an account they stay on this device until the person signs in. */
export async function queueDamagePhotos(reportId: string): Promise<void> {
  const report = getRecord(damageReports, reportId)
  if (report && getCurrentUid() && hasWaitingPhotos(report))
    await enqueueSideEffect(photoUploadKind, { id: reportId })
}

/** Sends the photos of a report. Throws where one is still to be sent: the queue then tries again. */
export async function sendDamagePhotos(reportId: string): Promise<void> {
  const report = getRecord(damageReports, reportId)
  const uid = getCurrentUid()
  if (!report || !uid) return
  const sent = await uploadPendingDamagePhotos(report, uid)
  const addresses = new Map(sent.report.photos?.map(({ id, remote_url }) => [id, remote_url]))
  if (sent.changed) {
    updateRecord(
      damageReports,
      reportId,
      ({ photos = [], ...rest }) => ({
        ...rest,
        photos: photos.map((photo) => ({
          ...photo,
          remote_url: addresses.get(photo.id) ?? photo.remote_url,
        })),
      }),
      { ...apart, keepEditTime: true },
    )
  }
  for (const { path, remote_url } of sent.report.photos ?? []) {
    const local = remote_url ? null : damagePhotoFiles.pathOf(path)
    if (local && (await readStoredFile(local))) throw new Error('A photo of damage is still to be sent')
  }
}

/** Deletes a photo, once nobody can take back that it was removed. */
export async function forgetDamagePhoto(reportId: string, photo: DamageReportPhoto): Promise<void> {
  const isBack = getRecord(damageReports, reportId)?.photos?.some(({ id }) => id === photo.id)
  if (!isBack) await damageReportPhotoService.deletePhoto(photo, reportId, getCurrentUid())
}

/** The files of deleted reports, once nobody can take that back. */
export async function forgetDamageReports(reports: readonly Pick<DamageReport, 'id'>[]): Promise<void> {
  const kept = new Set(getRecords(damageReports).map(({ id }) => id))
  for (const { id } of reports) {
    if (!kept.has(id)) await damagePhotoFiles.forget(id)
  }
}
