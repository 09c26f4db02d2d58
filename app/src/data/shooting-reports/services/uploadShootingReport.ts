import type { SupabaseClient } from '@supabase/supabase-js'
import { getCurrentUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { uploadToBucket } from '@/data/sync/side-effects/uploadToBucket'
import { generateId } from '@/shared/utils/generateId'

/** Whoever has the address of a file can read it. Nobody can list them. */
export const reportBucket = 'shooting-reports'

/** The end of a report's address, by which its day is known. Before it come the account and what nobody can guess. */
export const reportPathOf = (dataProjectId: string, shootingDayId: string): string =>
  `${dataProjectId}/${shootingDayId}.pdf`

export interface UploadedReport {
  url: string
  path: string
  bucket: string
}

const isFilled = (value: unknown) => typeof value === 'string' && value !== ''

/** This account's own reports that belong to a day, or with "<production>/" to all days of a production. */
async function findReports(client: SupabaseClient, part: string): Promise<string[]> {
  const { data } = await client.rpc('list_my_files', { buckets: [reportBucket] }).throwOnError()
  const names = ((data ?? []) as { name: string }[]).map(({ name }) => name)
  return names.filter((name) => `/${name}`.includes(`/${part}`)).sort()
}

/** Puts the report of a day where others can open it. The next one of that day takes its place, under the same link. */
export async function uploadShootingReport(
  blob: Blob,
  dataProjectId: string,
  shootingDayId: string,
): Promise<UploadedReport> {
  if (!blob) throw new Error('uploadShootingReport: blob is required')
  if (!isFilled(dataProjectId)) throw new Error('uploadShootingReport: dataProjectId is required')
  if (!isFilled(shootingDayId)) throw new Error('uploadShootingReport: shootingDayId is required')
  const client = await needBackendClient()
  const end = reportPathOf(dataProjectId, shootingDayId)
  const known = await findReports(client, end)
  const paths = known.length ? known : [`${getCurrentUid()}/${generateId()}/${end}`]
  const uploaded: UploadedReport[] = []
  // Two devices may each have made a link at the same time: both are with somebody.
  for (const path of paths) {
    const url = await uploadToBucket(client, blob, {
      bucket: reportBucket,
      path,
      // Who opens the link again sees what was sent last.
      options: { contentType: 'application/pdf', cacheControl: '0' },
      signedUrlExpiresIn: 0,
    })
    if (url) uploaded.push({ url, path, bucket: reportBucket })
  }
  const [first] = uploaded
  if (!first) throw new Error('uploadShootingReport: upload succeeded but no public URL was returned')
  return first
}

/** Removes the reports of a day, or of all days of a production: their addresses lead nowhere from then on. */
export async function removeReports(part: string): Promise<void> {
  const client = await needBackendClient()
  const paths = await findReports(client, part)
  if (!paths.length) return
  const { error } = await client.storage.from(reportBucket).remove(paths)
  if (error) throw error
}
