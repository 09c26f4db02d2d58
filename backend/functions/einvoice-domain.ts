import { type EdgeFunction, refuse } from '../src/functions/edgeFunction'

export const method = 'GET'

/** What stands behind the "@" of the addresses that take suppliers' invoices. */
const einvoiceDomain: EdgeFunction = async (_request, { setting }) => {
  const domain = setting('INBOX_DOMAIN')
  return domain && setting('INBOX_KEY')
    ? Response.json({ domain })
    : refuse(501, 'not_set_up', 'This server receives no mails.')
}
export default einvoiceDomain
