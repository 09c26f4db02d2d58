import { getCurrentUid } from '@/data/auth'
import { removeCloudFolder } from '@/data/cloud-storage/removeFromCloud'
import { isErased } from '@/data/erasure'
import { wasAcceptedAtLink } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { reportWarn } from '@/shared/services/logger'
import { deletePrivateFile, readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import { askCollab } from '../collab/askCollab'
import { getLoaded, getRecord, loadRecords, updateRecord } from '../records'
import { makeQuotePdf, quoteFileName } from './quotePaper'

type PaperKind = 'sentPaper' | 'signedPaper'

const bucket = 'quote-papers'

const placeOf = ({ id }: Pick<Quote, 'id'>, kind: PaperKind = 'sentPaper') =>
  `quotes/${encodeURIComponent(id)}${kind === 'signedPaper' ? '.signed' : ''}.pdf`

/** How a quote names one of its papers: what a record names is in backups, too. */
export const paperNameOf = (quote: Pick<Quote, 'id'>, kind: PaperKind) => `{OPFS}:${placeOf(quote, kind)}`

/** Another device may still have the file of a quote that has forgotten its customer: it isn't shown any more. */
const wasSent = ({ sentAt, status = 'draft', customerSnapshot }: Quote) =>
  !!sentAt && !['draft', 'pending'].includes(status) && !isErased(customerSnapshot)

const fileOf = (blob: Blob, quote: Quote): File =>
  new File([blob], quoteFileName(quote), { type: 'application/pdf' })

/** Makes the paper of a quote that is sent now, and keeps it: what the seller changes later is not on it. */
export async function keepQuotePdf(quote: Quote): Promise<File> {
  const file = await makeQuotePdf({ ...quote, status: 'sent' })
  await writePrivateFile(placeOf(quote), file)
  return file
}

/** Fetches the paper of a quote that another device has published. */
async function findPublished({ id, publicToken }: Quote): Promise<Blob | null> {
  if (!publicToken || !navigator.onLine) return null
  return askCollab(async (client) => {
    const { data } = await client.from('public_quotes').select('paper').eq('quote_id', id).maybeSingle()
    const path = (data as { paper?: string } | null)?.paper
    return path ? (await client.storage.from(bucket).download(path)).data : null
  }).catch(() => null) // made anew instead
}

const fetchSigned = ({ id }: Pick<Quote, 'id'>): Promise<Blob> => {
  const path = `${getCurrentUid()}/${id}/signed.pdf`
  return askCollab(async ({ functions, storage }) => {
    const read = () => storage.from(bucket).download(path)
    const { data } = await read()
    if (data) return data
    // Nobody has opened it yet: the server makes it now.
    const made = await functions.invoke('signed-quote', { body: { quoteId: id } })
    if (made.error) throw made.error
    const { data: file, error } = await read()
    if (error) throw error
    return file
  })
}

function nameInQuote({ id }: Quote, kind: PaperKind): void {
  const fields = { [kind]: paperNameOf({ id }, kind) }
  updateRecord(customerQuotes, id, fields, { isAutomatic: true, keepEditTime: true })
}

/** What the customer accepted at the link, with a page that says who did and when. */
export async function readSignedPdf(quote: Quote): Promise<File> {
  const place = placeOf(quote, 'signedPaper')
  const kept = await readStoredFile(place)
  const blob = kept ?? (await fetchSigned(quote))
  if (!kept) await writePrivateFile(place, blob)
  if (!quote.signedPaper) nameInQuote(quote, 'signedPaper')
  const { name, type } = fileOf(blob, quote)
  return new File([blob], name.replace(/\.pdf$/, '-signed.pdf'), { type })
}

/** A paper that another device has kept, by its place among the private files. */
export async function findQuotePaper(path: string): Promise<Blob | null> {
  const [, name = '', isSigned] = /^quotes\/([^/]+?)(\.signed)?\.pdf$/.exec(path) ?? []
  if (!name || !navigator.onLine) return null
  await loadRecords(customerQuotes)
  const quote = getRecord(customerQuotes, decodeURIComponent(name))
  if (!quote) return null
  return isSigned ? fetchSigned(quote) : findPublished(quote)
}

/** Papers of older versions are named by no quote, and what was signed may lie on the server alone: before a backup both change. */
export async function nameQuotePapers(): Promise<void> {
  await loadRecords(customerQuotes)
  for (const quote of getLoaded(customerQuotes)) {
    if (isErased(quote.customerSnapshot)) await dropFiles(quote)
    if (!quote.sentPaper && wasSent(quote) && (await readStoredFile(placeOf(quote))))
      nameInQuote(quote, 'sentPaper')
    if (!quote.signedPaper && wasAcceptedAtLink(quote) && navigator.onLine) {
      await readSignedPdf(quote).catch((error: unknown) =>
        reportWarn({ message: 'A signed quote is missing in a backup', error, source: 'nameQuotePapers' }),
      )
    }
  }
}

/** The PDF as the customer got it. Of a draft, as it would be now. */
export async function readQuotePdf(quote: Quote): Promise<File> {
  const kept = wasSent(quote)
    ? ((await readStoredFile(placeOf(quote))) ?? (await findPublished(quote)))
    : null
  return kept ? fileOf(kept, quote) : makeQuotePdf(quote)
}

async function dropFiles(quote: Pick<Quote, 'id'>): Promise<void> {
  for (const kind of ['sentPaper', 'signedPaper'] as const) await deletePrivateFile(placeOf(quote, kind))
}

/** Deletes the papers of a quote here and in the cloud, once it forgets its customer. */
export async function dropQuotePapers(quote: Pick<Quote, 'id'>): Promise<void> {
  const uid = getCurrentUid()
  await dropFiles(quote)
  if (uid) await removeCloudFolder(bucket, `${uid}/${quote.id}`)
}
