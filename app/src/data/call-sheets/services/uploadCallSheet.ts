import { toHex } from '@common/toHex'
import type { SupabaseClient } from '@supabase/supabase-js'
import { getCurrentUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { reportError } from '@/shared/services/logger'
import { callSheetBucket, pathOfSheet } from '../publishedFiles'

const source = 'CallSheetPdfService'

type Place = Pick<NonNullable<CallSheet['published']>, 'folder' | 'fileName'>

/** The server knows a sheet as that of somebody else, and not yet as one of this project. */
export class ForeignSheetError extends Error {}

/** Nobody guesses it: the address is all that it takes to read the sheet. */
export const randomFileName = (): string => toHex(crypto.getRandomValues(new Uint8Array(20)))

/** Publishes the PDF of a sheet and answers its address; the same name again replaces it, whoever published it first. */
export async function uploadCallSheetToStorage(
  pdf: Blob,
  projectId: string,
  { folder, fileName }: Place,
): Promise<string> {
  const client = await needBackendClient()
  const files = client.storage.from(callSheetBucket)
  const path = pathOfSheet(folder, fileName)
  // First, so that nobody holds a link which the others can't renew.
  if (folder === getCurrentUid())
    await client.rpc('note_call_sheet', { sheet: path, project: projectId }).throwOnError()
  const { error } = await files.upload(path, pdf, { contentType: 'application/pdf', upsert: true })
  if (error) {
    reportError({ message: 'Failed to upload call sheet PDF', error, source })
    if (isRefused(error)) throw new ForeignSheetError('Failed to upload PDF')
    throw new Error('Failed to upload PDF')
  }
  const { publicUrl } = files.getPublicUrl(path).data
  if (!publicUrl) throw new Error('Failed to retrieve public URL for uploaded PDF')
  return publicUrl
}

const isRefused = ({ message, statusCode }: { message: string; statusCode?: string }) =>
  statusCode === '403' || /row-level security/i.test(message)

/** Removes a published sheet: its address leads nowhere from then on. */
export async function removePublishedFile(
  client: Pick<SupabaseClient, 'storage'>,
  path: string,
): Promise<void> {
  const files = client.storage.from(callSheetBucket)
  const { data, error } = await files.remove([path])
  if (error) throw error
  if (data.length) return
  // The server says the same of a file that is gone already and of one that belongs to others.
  const { ok } = await fetch(files.getPublicUrl(path).data.publicUrl, { method: 'HEAD', cache: 'no-store' })
  if (ok) throw new ForeignSheetError('The call sheet is still open to everybody')
}

export const removePublishedCallSheet = async ({ folder, fileName }: Place): Promise<void> =>
  removePublishedFile(await needBackendClient(), pathOfSheet(folder, fileName))

/**
 * Whether the address of a published sheet leads nowhere. Its file goes with the account, or the consent to the cloud, of
 * whoever published it, which no record tells.
 */
export async function isPublishedFileGone({ folder, fileName }: Place): Promise<boolean> {
  const files = (await needBackendClient()).storage.from(callSheetBucket)
  const { publicUrl } = files.getPublicUrl(pathOfSheet(folder, fileName)).data
  const { status } = await fetch(publicUrl, { method: 'HEAD', cache: 'no-store' })
  return status === 400 || status === 404
}

/** The sheet once its paper is removed. Whoever has that by mail, or gets it just now, has to hear what the next one changes. */
export const withoutLink = ({ published, ...sheet }: CallSheet): CallSheet =>
  published ? { ...sheet, _withdrawn: published } : sheet
