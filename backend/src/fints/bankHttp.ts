import { Dialog, type FinTSConfig, HttpClient, Message } from 'lib-fints'

/** How long a bank may take to answer. */
export const patience = { milliseconds: 30_000 }

/** The bank gave no answer, or none that can be read. What was sent is in no error. */
export class BankSilentError extends Error {
  override name = 'BankSilentError'
}

/** Writes nothing into the log, where the library's own client shows what banks answer. */
class QuietHttpClient extends HttpClient {
  override async sendMessage(message: Parameters<HttpClient['sendMessage']>[0]): Promise<Message> {
    try {
      const response = await fetch(this.url, {
        method: 'POST',
        headers: { 'content-type': 'text/plain' },
        body: Buffer.from(message.encode(), 'latin1').toString('base64'),
        redirect: 'error',
        signal: AbortSignal.timeout(patience.milliseconds),
      })
      if (!response.ok) throw new Error(`status ${response.status}`)
      const text = Buffer.from(await response.text(), 'base64').toString('latin1')
      const order = message as Partial<{
        supportsPartedResponseSegments: boolean
        orderResponseSegId: string
      }>
      return Message.decode(text, order.supportsPartedResponseSegments ? order.orderResponseSegId : undefined)
    } catch {
      throw new BankSilentError('The bank gives no answer.')
    }
  }
}

const addresses = new WeakMap<FinTSConfig, string>()

/** A bank may name another address in its answers: only the one of the server's own list counts. */
export const fixAddress = (config: FinTSConfig, address: string): void => void addresses.set(config, address)

const hooks = Dialog.prototype as unknown as { getHttpClient: (this: Dialog) => HttpClient }
if (typeof hooks.getHttpClient !== 'function')
  throw new Error('lib-fints no longer lets its HTTP client be replaced: look at its new version first.')
hooks.getHttpClient = function getHttpClient() {
  const address = addresses.get(this.config)
  if (!address) throw new Error('No address is set for this bank')
  return new QuietHttpClient(address)
}
