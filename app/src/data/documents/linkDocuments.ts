/*
 * Checks an entered link and turns it into a document record that has an address instead of a
 * stored file. Both the check and the record rely on the same narrowing to web addresses, so what
 * opens later is the normalized address and not the raw text.
 */
import { generateId } from '@/shared/utils/generateId'
import { parseUrl } from '@/shared/utils/parseUrl'
import { nowIso } from '@/shared/utils/plain'
import { safeExternalHref } from '@/shared/utils/security/safeExternalHref'
import type { ProjectDocument } from '../records/project-sections/documents'
import { documentTypeOf } from './documentTypes'

export type LinkProblem = 'scheme-not-allowed' | 'empty' | 'too-long' | 'unparseable'

const longestLink = 2048
const webOnly = { protocols: ['http', 'https'] }

/** The address that a link document opens; null for anything but a page of the web. */
export const documentHref = (url: unknown): string | null => safeExternalHref(url, webOnly)

export function findLinkProblem(text: string): LinkProblem | null {
  const link = text.trim()
  if (!link) return 'empty'
  if (link.length > longestLink) return 'too-long'
  // Text that gets through here needs no scheme: "example.org/plan" is accepted and stored with
  // https in front.
  if (documentHref(link)) return null
  const scheme = parseUrl(link)?.protocol
  // A web scheme that was refused all the same counts as unparseable, since the scheme is not what
  // is wrong.
  return scheme && !/^https?:$/.test(scheme) ? 'scheme-not-allowed' : 'unparseable'
}

interface NewLink {
  url: string
  name?: string
  documentType: string
  folderId?: string
  notes?: string
  uploadedBy?: string
}

export function createLinkRecord({
  url,
  name,
  documentType,
  folderId = '',
  notes = '',
  uploadedBy = '',
}: NewLink): ProjectDocument {
  const href = documentHref(url)
  // The record is never made with an address that can't be opened; the message carries the reason
  // code.
  if (!href) throw new Error(`Not a link: ${findLinkProblem(url)}`)
  const now = nowIso()
  return {
    id: generateId(),
    kind: 'link',
    file_name: name?.trim() || new URL(href).hostname,
    document_type: documentTypeOf(documentType),
    folder_id: folderId,
    notes,
    uploaded_at: now,
    updated_at: now,
    uploaded_by: uploadedBy,
    url: href,
  }
}
