import { fetchFunction } from '@/data/auth'
import { needBackendClient, readServiceAnswer } from '@/data/backendClient'

/** The private address to which suppliers' invoices can be forwarded. */
async function askForAddress(procedure: 'get_einvoice_inbox' | 'rotate_einvoice_inbox'): Promise<string> {
  const answer = await fetchFunction('einvoice-domain', {})
  const { domain } = await readServiceAnswer<{ domain: string }>(answer, 'The server names no address')
  const { data, error } = await (await needBackendClient()).rpc(procedure)
  if (error) throw error
  return `${data}@${domain}`
}

export const readInboxAddress = () => askForAddress('get_einvoice_inbox')

/** Asks for a new address; from then on the old one receives nothing. */
export const renewInboxAddress = () => askForAddress('rotate_einvoice_inbox')

export interface MailedFile {
  name: string
  type: string
}

export interface InvoiceMail {
  id: string
  files: readonly MailedFile[]
  /** What may be harmful, and so was not kept. */
  refused: readonly { name: string }[]
  sender: string
}

/** What has arrived and no device has taken yet. */
export async function listInvoiceMails(): Promise<InvoiceMail[]> {
  const { data } = await (await needBackendClient())
    .from('einvoice_mails')
    .select('id, files, refused, sender')
    .is('taken_at', null)
    .order('received_at')
    .limit(50)
    .throwOnError()
  return data
}

export async function downloadMailedFile(path: string): Promise<Blob> {
  const { data, error } = await (await needBackendClient()).storage.from('einvoice-mails').download(path)
  if (error) throw error
  return data
}

export async function noteTaken(id: string): Promise<void> {
  const taken = { taken_at: new Date().toISOString() }
  await (await needBackendClient()).from('einvoice_mails').update(taken).eq('id', id).throwOnError()
}
