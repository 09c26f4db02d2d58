import { toHex } from '@common/toHex'
import { needBackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'
import { callSheetBucket, pathOfSheet } from '../publishedFiles'

const source = 'CallSheetPdfService'

const openBucket = async () => (await needBackendClient()).storage.from(callSheetBucket)

/** Nobody guesses it: the address is all that it takes to read the sheet. */
export const randomFileName = (): string => toHex(crypto.getRandomValues(new Uint8Array(20)))

/** Publishes the PDF of a sheet and answers its address; the same name again replaces it. */
export async function uploadCallSheetToStorage(pdf: Blob, folder: string, fileName: string): Promise<string> {
  const files = await openBucket()
  const path = pathOfSheet(folder, fileName)
  const { error } = await files.upload(path, pdf, { contentType: 'application/pdf', upsert: true })
  if (error) {
    reportError({ message: 'Failed to upload call sheet PDF', error, source })
    throw new Error('Failed to upload PDF')
  }
  const { publicUrl } = files.getPublicUrl(path).data
  if (!publicUrl) throw new Error('Failed to retrieve public URL for uploaded PDF')
  return publicUrl
}

/** Its address leads nowhere from then on. */
export async function removePublishedCallSheet(folder: string, fileName: string): Promise<void> {
  const { error } = await (await openBucket()).remove([pathOfSheet(folder, fileName)])
  if (error) throw error
}
