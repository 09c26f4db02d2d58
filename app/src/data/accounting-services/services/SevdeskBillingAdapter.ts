/*
 * Fits the shared adapter to sevDesk, whose answers mostly wrap their content in `objects`. Small
 * helpers unwrap them, and the methods turn the result into the app's drafts and contacts. Drafts
 * are saved at other addresses than they are read from, and before saving, one more request looks
 * up the user who is named as their author.
 */
import { config } from '@/shared/services/config'
import {
  type Answer,
  answerOf,
  type DraftType,
  type ExternalContact,
  type ExternalStatus,
  given,
  listOf,
  textOf,
} from '../externalDraft'
import { buildSevdeskPayload, validateSevdeskPayload, withAuthor } from '../sevdeskPayload'
import { BillingProviderAdapter, type Credentials, type NewContact } from './BillingProviderAdapter'

/**
 * Keyed by sevDesk's status number. An open draft (200) still counts as "draft" here; the text
 * beside it keeps the difference.
 */
const states: Readonly<Record<string, [text: string, status: ExternalStatus]>> = {
  100: ['Draft', 'draft'],
  200: ['Open', 'draft'],
  300: ['Sent', 'sent'],
  500: ['Paid', 'paid'],
}
/**
 * Goes with each new contact. contactsQuery filters by the same id and name, so change both
 * together or new contacts drop out of the list.
 */
const category = { id: 3, objectName: 'Category' }
/**
 * Empty if both names are missing, so that callers can fall back with ||.
 */
const personOf = ({ surename, familyname }: Answer) => `${textOf(surename)} ${textOf(familyname)}`.trim()
const objectsOf = (answer: unknown) => listOf(answerOf(answer).objects)
/** Some answers hold a list, some the one thing itself, and one that was saved with its lines stands beside them. */
const oneOf = (answer: unknown): Answer => {
  // {objects: [{id: 5}]} gives {id: 5}, and {objects: {invoice: {id: 7}}} gives {id: 7}. Without
  // `objects` the answer itself is taken.
  const { objects } = answerOf(answer)
  const found = Array.isArray(objects) ? answerOf(objects[0]) : answerOf(objects ?? answer)
  return answerOf(found.invoice ?? found.order ?? found)
}

export class SevdeskBillingAdapter extends BillingProviderAdapter {
  readonly name = 'sevdesk'
  readonly displayName = 'sevDesk'
  protected readonly shortName = 'sevDesk'
  protected readonly invalidKey = {
    statuses: [401, 403],
    error: 'Invalid API token. Please check your credentials.',
  }
  protected readonly paths = {
    test: '/Contact?limit=1',
    contact: '/Contact',
    quotation: '/Order',
    invoice: '/Invoice',
  }

  /**
   * The key is sent bare, without "Bearer" before it.
   */
  _buildAuthHeaders({ apiKey }: Credentials) {
    const type = 'application/json'
    // Outside a browser there may be no location, hence the optional steps and the empty end.
    const address = config.publicOrigin ?? globalThis.location?.origin ?? ''
    // Browsers may put their own name in place of the last one.
    return {
      Authorization: apiKey,
      'Content-Type': type,
      Accept: type,
      'User-Agent': `Kelvora/1.0 (${address})`,
    }
  }
  protected override readonly savePaths = {
    quotation: '/Order/Factory/saveOrder',
    invoice: '/Invoice/Factory/saveInvoice',
  }
  _buildPayload = buildSevdeskPayload
  _validatePayload = validateSevdeskPayload

  /**
   * Runs just before a draft is sent. If the program refuses the question, the draft goes out
   * without an author; if no answer comes at all, _apiRequest throws and the draft isn't sent.
   */
  protected override async complete(payload: Answer, credentials: Credentials): Promise<Answer> {
    const answer = await this._apiRequest('/SevUser?limit=1', {}, credentials)
    const [user = {}] = answer.ok ? objectsOf(await answer.json().catch(() => null)) : []
    return withAuthor(payload, textOf(user.id))
  }

  protected readDraft(answer: Answer, draftType: DraftType) {
    const found = oneOf(answer)
    const { status, version = 1, orderDate, invoiceDate, deliveryDate, payDate } = found
    const id = textOf(found.id)
    // String() lets 100 and "100" find the same entry. Numbers that are not listed become
    // "Unknown" and "draft".
    const [text, state] = states[String(status)] ?? ['Unknown', 'draft']
    const kind = draftType === 'quotation' ? 'order' : 'invoice'
    // The link for people keeps only the origin of the API address and drops its path, while
    // `resourceUri` keeps the whole. `orderDate` holds the invoice's date for an invoice.
    return {
      externalId: id,
      externalNumber: textOf(found.orderNumber, found.invoiceNumber, id),
      status: state,
      deeplink: `${new URL(this.baseUrl).origin}/#/${kind}/edit/${id}`,
      meta: {
        version,
        sevdeskStatus: status,
        sevdeskStatusText: text,
        deliveryDate,
        payDate,
        resourceUri: `${this.baseUrl}${this.paths[draftType]}/${id}`,
        orderDate: orderDate ?? invoiceDate,
      },
    }
  }

  protected readIdentity(answer: Answer) {
    const [contact = {}] = objectsOf(answer)
    const name = textOf(contact.companyName, answerOf(contact.company).name)
    return { identity: name || 'sevDesk Account' }
  }

  protected contactPayload(contact: NewContact): Answer {
    const { name, email, phone, street = '', zip = '', city = '', country = 'DE' } = contact
    const hasAddress = street || zip || city
    // Once one part of the address is filled, the others go along as empty strings and the country
    // as "DE" if none is given.
    return {
      category,
      name,
      ...given({ email, phone }),
      ...(hasAddress && { address: { street, zip, city, country } }),
    }
  }

  /**
   * The name is passed in because the callers choose differently: readFound prefers the person's
   * name, readContacts the stored one.
   */
  private toContact(contact: Answer, name: string): ExternalContact {
    const id = textOf(contact.id)
    const email = textOf(contact.email)
    const phone = textOf(contact.phone)
    return { id, name, email, phone, resourceUri: `${this.baseUrl}/Contact/${id}` }
  }

  protected readFound(answer: unknown): ExternalContact | null {
    const found = oneOf(answer)
    return found.id ? this.toContact(found, personOf(found) || textOf(found.name)) : null
  }

  /**
   * sevDesk counts entries, not pages: page 2 with 100 a page starts at offset 200.
   */
  protected contactsQuery = (page: number, pageSize: number) => ({
    'category[id]': '3',
    'category[objectName]': 'Category',
    depth: '1',
    limit: String(pageSize),
    offset: String(page * pageSize),
  })

  protected readContacts(answer: unknown) {
    const { total } = answerOf(answer)
    // The count may be text, so "250" becomes 250. Null and '' are sorted out first, since
    // Number() makes 0 of both and listContacts would stop after the first page.
    const count = total === undefined || total === null || total === '' ? Number.NaN : Number(total)
    return {
      total: Number.isFinite(count) ? count : undefined,
      contacts: objectsOf(answer).map((contact) => ({
        ...this.toContact(contact, textOf(contact.name) || personOf(contact)),
        address: listOf(contact.addresses)[0],
      })),
    }
  }
}
