import { needBackendClient } from '@/data/backendClient'
import { reportError, reportInfo } from '@/shared/services/logger'

const bucket = 'condition-sheets'
const source = 'scratchSheetStorage.uploadScannedSheet'

/** What a scan may be; everything else came out of a phone's camera. The server refuses what is neither. */
const endings: Readonly<Record<string, string>> = {
  'application/pdf': 'pdf',
  'image/png': 'png',
  'image/webp': 'webp',
}
const photo = { ending: 'jpg', type: 'image/jpeg' }

export const scratchSheetStorage = {
  /**
   * Sends the scan of a signed sheet to the cloud. Answers its path in the private bucket, for `mergedScanUrl`: it holds
   * signatures, so it has no address that everybody could open.
   */
  async uploadScannedSheet(
    file: Blob | null | undefined,
    logId: string,
    userId: string,
  ): Promise<string | null> {
    if (!file || !logId || !userId) return null
    const ending = Object.hasOwn(endings, file.type) ? endings[file.type] : undefined
    const path = `${userId}/${logId}.${ending ?? photo.ending}`
    const contentType = ending ? file.type : photo.type
    try {
      const files = (await needBackendClient()).storage.from(bucket)
      const { data, error } = await files.upload(path, file, { contentType, upsert: true })
      if (error) throw error
      reportInfo({ message: 'Scratch sheet uploaded to cloud', source, context: { logId, path } })
      return data.path
    } catch (error) {
      reportError({ message: 'A scanned condition sheet was not uploaded', error, source })
      throw error
    }
  },
}
