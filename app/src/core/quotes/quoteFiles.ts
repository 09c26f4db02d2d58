import { getCurrentUid } from '@/data/auth'
import type { Quote } from '@/data/records/customerQuotes'
import { readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import { askCollab } from '../collab/askCollab'
import { makeQuotePdf, quoteFileName } from './quotePaper'

const placeOf = ({ id }: Quote) => `quotes/${encodeURIComponent(id)}.pdf`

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
    return path ? (await client.storage.from('quote-papers').download(path)).data : null
  }).catch(() => null) // made anew instead
}

/** What the customer accepted at the link, with a page that says who did and when. */
export async function readSignedPdf(quote: Quote): Promise<File> {
  const path = `${getCurrentUid()}/${quote.id}/signed.pdf`
  const blob = await askCollab(async ({ functions, storage }) => {
    const read = () => storage.from('quote-papers').download(path)
    const { data } = await read()
    if (data) return data
    // Nobody has opened it yet: the server makes it now.
    const made = await functions.invoke('signed-quote', { body: { quoteId: quote.id } })
    if (made.error) throw made.error
    const { data: file, error } = await read()
    if (error) throw error
    return file
  })
  const { name, type } = fileOf(blob, quote)
  return new File([blob], name.replace(/\.pdf$/, '-signed.pdf'), { type })
}

/** The PDF as the customer got it. Of a draft, as it would be now. */
export async function readQuotePdf(quote: Quote): Promise<File> {
  const isSent = !!quote.sentAt && !['draft', 'pending'].includes(quote.status ?? 'draft')
  const kept = isSent ? ((await readStoredFile(placeOf(quote))) ?? (await findPublished(quote))) : null
  return kept ? fileOf(kept, quote) : makeQuotePdf(quote)
}
