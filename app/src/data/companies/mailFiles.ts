import type { Company } from '@/data/records/companies'
import type { Preferences } from '@/data/records/preferences'
import { isRecord } from '@/shared/utils/plain'

/** A file that goes with the mail of every invoice, such as the terms. It lies among the receipts. */
export interface StandingMailFile {
  id: string
  name: string
  type: string
  size: number
  blobKey: string
}

/** What is stored may come from another version. */
export const mailFilesIn = (stored: readonly unknown[] | undefined): StandingMailFile[] =>
  (Array.isArray(stored) ? stored : []).filter(
    (file): file is StandingMailFile =>
      isRecord(file) && typeof file.id === 'string' && typeof file.blobKey === 'string' && !!file.blobKey,
  )

type Holders = { preferences?: Partial<Preferences>; companies?: readonly Company[] }

/** The files of all businesses of a person. */
export const allMailFiles = ({ preferences, companies = [] }: Holders): StandingMailFile[] =>
  [
    preferences?.financials?.defaultEmailAttachments,
    ...companies.map(({ paymentDefaults }) => paymentDefaults?.defaultEmailAttachments),
  ].flatMap(mailFilesIn)
