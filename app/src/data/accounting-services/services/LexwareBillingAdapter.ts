/*
 * Fits the shared adapter to Lexware: its paths, its bearer header and the forms of its answers.
 * Payloads come ready from lexwarePayload, so most of the code reads answers, trying several
 * fields for one value and falling back where none is filled. Requests, repeats and errors stay
 * with the base class.
 */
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
import { buildLexwarePayload, validateLexwarePayload } from '../lexwarePayload'
import { BillingProviderAdapter, type Credentials, type NewContact } from './BillingProviderAdapter'

/**
 * The statuses that carry over by name; readDraft turns all others into "draft".
 */
const statuses: readonly ExternalStatus[] = ['draft', 'sent', 'paid']
/**
 * Undefined for anything but a list, so that textOf goes on to the next candidate.
 */
const first = (value: unknown): unknown => (Array.isArray(value) ? value[0] : undefined)

export class LexwareBillingAdapter extends BillingProviderAdapter {
  readonly name = 'lexware'
  readonly displayName = 'Lexware Office'
  protected readonly shortName = 'Lexware'
  protected readonly invalidKey = {
    statuses: [401],
    error: 'Invalid API key. Please check your credentials.',
  }
  protected readonly paths = {
    test: '/v1/ping',
    contact: '/v1/contacts',
    quotation: '/v1/quotations',
    invoice: '/v1/invoices',
  }

  _buildAuthHeaders({ apiKey }: Credentials) {
    const type = 'application/json'
    return { Authorization: `Bearer ${apiKey}`, 'Content-Type': type, Accept: type }
  }
  _buildPayload = buildLexwarePayload
  _validatePayload = validateLexwarePayload

  protected readDraft(answer: Answer, draftType: DraftType) {
    const { status, version = 1, resourceUri, createdDate, updatedDate } = answer
    const id = textOf(answer.id)
    // Ignores case: "PAID" becomes "paid". An unknown "voided" finds nothing and ends as "draft",
    // while `meta.lexwareStatus` keeps the word as it came.
    const known = statuses.find((one) => one === String(status).toLowerCase())
    // Without a resourceUri the link is built from the API address, such as "/v1/invoices/<id>"
    // behind the base. pageOfDraft recognizes that start and offers no page for it.
    return {
      externalId: id,
      externalNumber: textOf(answer.voucherNumber, answer.documentNumber, id),
      status: known ?? 'draft',
      deeplink: textOf(resourceUri) || `${this.baseUrl}/v1/${draftType}s/${id}`,
      meta: { version, resourceUri, lexwareStatus: status, createdDate, updatedDate },
    }
  }

  protected readIdentity(answer: Answer) {
    const email = textOf(answer.userEmail, answerOf(answer.user).email)
    const name = textOf(answer.organizationName, answerOf(answer.organization).name, answer.companyName)
    return { identity: name || 'Lexware Account', ...(email && { email }) }
  }

  protected contactPayload({ name, email, phone, street, zip, city, country }: NewContact): Answer {
    // A country alone makes no address; it goes along only if a street, zip or city is there.
    const hasAddress = street || zip || city
    return {
      name,
      ...given({ email, phone }),
      ...(hasAddress && { address: given({ street, zip, city, country }) }),
    }
  }

  private uriOf = ({ resourceUri, id }: Answer) =>
    textOf(resourceUri) || `${this.baseUrl}/v1/contacts/${textOf(id)}`

  protected readFound(answer: unknown): ExternalContact | null {
    // A search may give a list, of which the first entry counts, while a new contact comes back as
    // a single object.
    const found = answerOf(Array.isArray(answer) ? answer[0] : answer)
    if (!found.id) return null
    const { email, phone, address } = found
    return {
      id: textOf(found.id),
      name: textOf(found.name),
      email: textOf(email),
      phone: textOf(phone),
      address,
      resourceUri: this.uriOf(found),
    }
  }

  protected contactsQuery = (page: number, size: number) => ({
    page: String(page),
    size: String(size),
    type: 'customer',
  })

  protected readContacts(answer: unknown) {
    const { content, contacts, totalElements, total } = answerOf(answer)
    // The list may be the answer itself or stand under one of two names; the first real array
    // wins.
    const list = [answer, content, contacts].find(Array.isArray)
    // NaN stands for "not given". Number(null) would be 0 and make listContacts believe that there
    // are no more pages.
    const count = Number(totalElements ?? total ?? Number.NaN)
    // A company's name goes before a person's. First and last name are joined only if no other
    // name is filled, and trim removes the blank left by a missing one.
    return {
      total: Number.isFinite(count) ? count : undefined,
      contacts: listOf(list).map((contact) => ({
        id: textOf(contact.id),
        name:
          textOf(answerOf(contact.company).name, contact.companyName, contact.name) ||
          `${textOf(contact.firstName)} ${textOf(contact.lastName)}`.trim(),
        email: textOf(first(contact.emailAddresses), contact.email),
        phone: textOf(first(contact.phoneNumbers), contact.phone),
        address: first(contact.addresses) ?? contact.address,
        resourceUri: this.uriOf(contact),
      })),
    }
  }
}
