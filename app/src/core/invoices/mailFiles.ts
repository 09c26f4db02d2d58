import type { StandingMailFile } from '@/data/companies'
import { attachedTo } from '@/data/receipts/attachedTo'
import { hashBlobSha256, keepReceipt, ReceiptError, readReceipt } from '@/data/receipts/services/receiptFiles'
import { eventBus } from '@/shared/services/eventBus'
import { getCompanies, getIssuer, patchProfile } from '../companies'

const save = (files: readonly StandingMailFile[]) =>
  patchProfile({ financials: { defaultEmailAttachments: files } }, getCompanies().activeCompanyId)

/**
 * Lets a PDF go with the mail of every invoice of the company whose books are open. False where it does already; throws a
 * `ReceiptError` on anything else.
 */
export async function addMailFile(file: File): Promise<boolean> {
  const { mailFiles } = getIssuer()
  if (!file.type.includes('pdf') && !/\.pdf$/i.test(file.name)) throw new ReceiptError('type')
  // Its hash is its id: the same file, added on two devices, is one.
  const id = await hashBlobSha256(file)
  if (mailFiles.some((known) => known.id === id)) return false
  const { attachmentUrl, attachmentMimeType: type, attachmentBytes: size } = await keepReceipt(file, id)
  const blobKey = `${attachmentUrl}`.split('/').at(-1) ?? ''
  save([...getIssuer().mailFiles, { id, blobKey, name: file.name, type: `${type}`, size: size ?? file.size }])
  eventBus.publish('sync:requested') // The person's other devices send invoices, too.
  return true
}

export const removeMailFile = (id: string): void =>
  save(getIssuer().mailFiles.filter((file) => file.id !== id))

/** The file itself, from the cloud where this device lacks it; null where it can't be had now. */
export async function readMailFile({ blobKey, type, size, name }: StandingMailFile): Promise<File | null> {
  const blob = await readReceipt(attachedTo({ blobKey, mimeType: type, bytes: size })).catch(() => null)
  return blob && new File([blob], name, { type })
}
