import { toInvoiceLine } from '@common/sales/quotes'
import type { BillingProviderName, DraftType, ExternalDraft } from '@/data/accounting-services'
import { billingDraftsOf } from '@/data/accounting-services/billingDraftsOf'
import { billingProviders } from '@/data/accounting-services/services/billingProviders'
import { customerSnapshotFromProject, serviceDaysOfProject, withOwnDiscounts } from '@/data/invoices'
import { type BillingDraft, billingDrafts } from '@/data/records/billingDrafts'
import { type Invoice, invoices } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { getIssuer, getIssuerOfWork } from '../companies'
import { stampActive } from '../companies/scopeNow'
import { getAddressBook } from '../contacts'
import {
  canTake,
  contentsOf,
  type Offer,
  type OfferGroup,
  proposedOffers,
  readOffers,
  withoutAdded,
} from '../invoices'
import { invoiceOfQuote, orderToBill, readQuoteSource, readRest } from '../quotes'
import { addRecord, getLoaded, getRecord, inOneStep, loadRecords } from '../records'
import { externalMappings } from './externalMappings'

interface Contents
  extends Pick<
    Invoice,
    | 'companyId'
    | 'customerSnapshot'
    | 'taxTreatment'
    | 'lineItems'
    | 'leistungsdatumStart'
    | 'leistungsdatumEnd'
  > {
  /** Currencies of work that an invoice would have, and that a draft in euros can't. */
  leftOut?: readonly string[]
  /** Work and own gear that the drafts have only where somebody wants it: a quote may have sold it. */
  maybeSold?: readonly OfferGroup[]
}

interface ProjectDrafts extends Required<Pick<Contents, 'leftOut' | 'maybeSold'>> {
  drafts: Omit<BillingDraft, 'id'>[]
}

/** Drafts for other programs are in euros. */
const currency = 'EUR'

/** What a quote has sold, and no invoice bills so far, at its prices. */
async function readOrder(projectId: string): Promise<Contents | undefined> {
  const order = await orderToBill(projectId)
  if (!order) return undefined
  const sold = order.currency ?? currency
  if (sold !== currency) return { leftOut: [sold] }
  const rest = await readRest(order)
  const { order: open } = withoutAdded(order, getLoaded(invoices))
  // Other programs know no discount of the whole document.
  return withOwnDiscounts(invoiceOfQuote(rest ?? open))
}

/** The draft that somebody has written of it, else all that was worked and stands on no invoice so far. */
async function toInvoice(project: Project, wanted: ReadonlySet<string>): Promise<Contents> {
  await loadRecords(invoices)
  const draft = getLoaded(invoices).findLast(
    (invoice) =>
      invoice.status === 'draft' &&
      invoice.linkedProjectId === project.id &&
      !invoice.deleted &&
      !invoice.isCreditNote &&
      (invoice.currency ?? currency) === currency &&
      !!invoice.lineItems?.length,
  )
  if (draft) return withOwnDiscounts(draft)
  const issuer = getIssuerOfWork(serviceDaysOfProject(project))
  const customerSnapshot = customerSnapshotFromProject(project, getAddressBook(), issuer)
  const invoice = stampActive({ id: '', currency, linkedProjectId: project.id })
  const offers = await readOffers(invoice, project.id)
  const own = offers.groups.filter(
    (group) => group.kind === 'timesheet' || (group.kind === 'provider' && group.pricing.isOwn),
  )
  const isFitting = (offer: Offer) => canTake(offer, currency)
  // A quote may have sold doubtful days, and that goes there as well.
  const worked = own
    .filter(({ kind }) => kind === 'timesheet')
    .flatMap((group) => group.offers.filter((offer) => isFitting(offer) && !offer.isDoubtful))
  const proposed = new Set(
    [...proposedOffers(offers.groups, true, currency), ...worked].map(({ key }) => key),
  )
  const maybeSold = own
    .map((group) => ({
      ...group,
      offers: group.offers.filter((offer) => isFitting(offer) && !proposed.has(offer.key)),
    }))
    .filter((group) => group.offers.length > 0)
  const added = maybeSold
    .flatMap((group) => group.offers.map(({ key }) => key))
    .filter((key) => wanted.has(key))
  const foreign = own
    .flatMap((group) => group.offers)
    .filter((offer) => canTake(offer) && !isFitting(offer))
    .map((offer) => offer.currency)
  const order = await readOrder(project.id)
  const contents = await contentsOf({
    ...offers,
    keys: new Set([...proposed, ...added]),
    currency,
    issuer,
    language: customerSnapshot.customerLanguage ?? issuer.language,
  })
  const lineItems = [...(order?.lineItems ?? []), ...contents.lineItems]
  return {
    customerSnapshot,
    ...contents,
    lineItems,
    leftOut: [...new Set([...(order?.leftOut ?? []), ...foreign])],
    maybeSold,
  }
}

/** What was planned for a project, as a quote would have it. */
async function toQuote(project: Project): Promise<Contents | null> {
  const source = await readQuoteSource(`project:${project.id}`)
  if (!source.ok) return null
  const { lineItems = [], ...seed } = source.seed
  const planned = seed.currency ?? currency
  if (planned !== currency) return { leftOut: [planned] }
  return { ...seed, lineItems: lineItems.filter(({ kind }) => kind === 'regular').map(toInvoiceLine) }
}

/**
 * What a project costs its customer, ready for another program: one draft for each tax rate. `wanted` names what an invoice
 * has of `maybeSold`.
 */
export async function draftsOfProject(
  projectId: string,
  draftType: DraftType,
  wanted: ReadonlySet<string> = new Set(),
): Promise<ProjectDrafts> {
  const project = getRecord(projects, projectId)
  const contents =
    project && (await (draftType === 'invoice' ? toInvoice(project, wanted) : toQuote(project)))
  if (!contents) return { drafts: [], leftOut: [], maybeSold: [] }
  const { companyId, customerSnapshot, lineItems = [], taxTreatment, leftOut = [], maybeSold = [] } = contents
  const drafts = billingDraftsOf({
    projectId,
    projectName: project.name,
    companyId,
    customerSnapshot,
    taxTreatment: taxTreatment ?? (companyId ? getIssuer(contents) : getIssuerOfWork(contents)).taxTreatment,
    lineItems,
    start: contents.leistungsdatumStart,
    end: contents.leistungsdatumEnd,
  })
  return { drafts, leftOut, maybeSold }
}

interface HandOver {
  draft: Omit<BillingDraft, 'id'>
  provider: BillingProviderName
  draftType: DraftType
  apiKey: string
}

/** Makes a draft in another program, and notes here which one it is. Never asks twice: it could be there twice. */
export async function handOver({ draft, provider, draftType, apiKey }: HandOver): Promise<ExternalDraft> {
  const adapter = billingProviders[provider]
  const credentials = { apiKey }
  const customer = { ...draft.customer }
  if (provider === 'sevdesk') {
    const { name = '', email } = customer
    const known = await adapter.findContact({ email, name }, credentials)
    customer.id = (known ?? (await adapter.createContact({ ...customer, name }, credentials))).id
  }
  const whole: BillingDraft = { ...draft, id: '', customer }
  const made = await (draftType === 'quotation'
    ? adapter.createDraftQuotation(whole, credentials)
    : adapter.createDraftInvoice(whole, credentials))
  const { externalId, externalNumber, deeplink } = made
  inOneStep(() => {
    addRecord(billingDrafts, { ...draft, customer, createdAt: made.createdAt, updatedAt: made.updatedAt })
    externalMappings.create({
      provider,
      entityType: draftType,
      internalId: draft.projectId ?? '',
      externalId,
      externalNumber,
      deeplink,
    })
  })
  return made
}
