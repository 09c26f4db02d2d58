import { needBackendClient } from '@/data/backendClient'
import { uploadToBucket } from '@/data/sync/side-effects/uploadToBucket'

/** Whoever has the address of a file can read it. Nobody can list them. */
export const reportBucket = 'shooting-reports'

export const reportPathOf = (dataProjectId: string, shootingDayId: string): string =>
  `${dataProjectId}/${shootingDayId}.pdf`

export interface UploadedReport {
  url: string
  path: string
  bucket: string
}

const isFilled = (value: unknown) => typeof value === 'string' && value !== ''

/** Puts the report of a day where others can open it. The next one of that day takes its place. */
export async function uploadShootingReport(
  blob: Blob,
  dataProjectId: string,
  shootingDayId: string,
): Promise<UploadedReport> {
  if (!blob) throw new Error('uploadShootingReport: blob is required')
  if (!isFilled(dataProjectId)) throw new Error('uploadShootingReport: dataProjectId is required')
  if (!isFilled(shootingDayId)) throw new Error('uploadShootingReport: shootingDayId is required')
  const path = reportPathOf(dataProjectId, shootingDayId)
  const url = await uploadToBucket(await needBackendClient(), blob, {
    bucket: reportBucket,
    path,
    // Who opens the link again sees what was sent last.
    options: { contentType: 'application/pdf', cacheControl: '0' },
    signedUrlExpiresIn: 0,
  })
  if (!url) throw new Error('uploadShootingReport: upload succeeded but no public URL was returned')
  return { url, path, bucket: reportBucket }
}

/** Removes a report from the server: its address leads nowhere from then on. */
export async function removeShootingReport(dataProjectId: string, shootingDayId: string): Promise<void> {
  const files = (await needBackendClient()).storage.from(reportBucket)
  const { error } = await files.remove([reportPathOf(dataProjectId, shootingDayId)])
  if (error) throw error
}
