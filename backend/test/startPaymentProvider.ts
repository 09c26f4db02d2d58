import { createHmac } from 'node:crypto'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

export interface OpenedCheckout {
  id: string
  url: string
  /** The fields that were sent, by their names in brackets. */
  params: URLSearchParams
}

const providerKey = 'sk_test_stand_in'
const webhookSecret = 'whsec_stand_in'

/** Settings with which a server takes orders, and talks to the stand-in at this port. */
export const paymentSettings = (port: number) => ({
  PAYMENT_KEY: providerKey,
  PAYMENT_API_URL: `http://127.0.0.1:${port}`,
  STORE_WEBHOOK_SECRET: webhookSecret,
  OPERATOR_FILE: 'operator.json',
})

/** Stands in for the payment provider: it opens checkouts, shows a page for each, and signs what it reports. */
export async function startPaymentProvider(port = 0) {
  const checkouts = new Map<string, OpenedCheckout>()
  let answer: string | undefined
  const server = createServer(async (request, response) => {
    let body = ''
    for await (const part of request) body += part
    response.setHeader('content-type', request.method === 'GET' ? 'text/html' : 'application/json')
    if (request.method === 'GET') return response.end('<h1>Pay here</h1>')
    if (answer !== undefined) return response.end(answer)
    if (request.headers.authorization !== `Bearer ${providerKey}`) return response.writeHead(401).end('{}')
    const key = String(request.headers['idempotency-key'])
    const id = `cs_${checkouts.size + 1}`
    const known = checkouts.get(key) ?? { id, url: `${address}/pay/${id}`, params: new URLSearchParams(body) }
    checkouts.set(key, known)
    response.end(JSON.stringify({ id: known.id, object: 'checkout.session', url: known.url }))
  })
  await new Promise<void>((resolve) => server.listen(port, '127.0.0.1', resolve))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`

  return {
    settings: paymentSettings((server.address() as AddressInfo).port),
    /** All that were opened, the latest last. */
    checkouts: () => [...checkouts.values()],
    /** Answers everything with this from now on. */
    answerWith: (text: string | undefined) => {
      answer = text
    },
    stop: () => server.close(),
  }
}

/** A message as the provider would send it to `store-webhook`. */
export function reportPayment(type: string, { params }: OpenedCheckout, changes: object = {}) {
  const session = {
    object: 'checkout.session',
    client_reference_id: params.get('client_reference_id'),
    payment_status: 'paid',
    customer_details: { email: params.get('customer_email') },
    collected_information: {
      shipping_details: {
        name: 'Mira Vehling',
        address: { line1: 'Deichweg 3', postal_code: '25764', city: 'Wittsand', country: 'DE' },
      },
    },
    ...changes,
  }
  return JSON.stringify({ id: 'evt_1', object: 'event', type, data: { object: session } })
}

export function signReport(body: string, { secret = webhookSecret, at = Date.now() } = {}): string {
  const time = Math.floor(at / 1000)
  return `t=${time},v1=${createHmac('sha256', secret).update(`${time}.${body}`).digest('hex')}`
}
